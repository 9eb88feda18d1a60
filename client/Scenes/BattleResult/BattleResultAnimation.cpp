/*
 * Runs the show before the board as one chain of coroutines: Setup starts Present, which waits for
 * LoadObject and then for the victory or the defeat sequence before it calls the completion
 * action. LoadObject fills actors and victoryUnits in step, so one index serves both, and the
 * sequences rely on that. SetRenderTexture has to come before Setup, because either path may end
 * in CaptureCamera, which hands that texture to the last camera and to the background image.
 */
#include "client/Scenes/BattleResult/BattleResultAnimation.h"

#include <algorithm>

#include "base/Random.h"
#include "client/Common/BattleModels/FilmedModel.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "core/Battle/BattleData.h"
#include "engine/Files/LayerNames.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

using namespace engine;
using base::Random;

namespace {

// The member's favourite, else any of their cards; none without cards.
VORN::Ref<VORN::UserCardInfo> CardOf(const VORN::RoomMember& member) {
  auto& cards = member.UserCharacterCardInfo;
  if (cards.empty()) return nullptr;
  // Null entries are passed over in the search for the favourite, but the random pick can still
  // return one. LoadObject treats that like a member without cards.
  auto favourite = std::ranges::find_if(
      cards, [&](auto& card) { return card && card->CharacterCardId == member.FavoriteCaracterCardId; });
  return favourite != cards.end() ? *favourite : cards[std::size_t(Random::Between(0, cards.size()))];
}

// May be null when the model has no such node, so both callers test the result.
engine::Object* OffsetOf(engine::Object& model) { return model.FindBelow("Position_Offset"); }

// A rig that has nothing to play ends the wait at once.
Routine<> WaitForRig(Handle<Animator> animator, bool is1th) {
  // An animator without a current clip counts as finished, so it gets two frames before its state
  // is first read.
  co_await NextFrame();
  co_await NextFrame();
  co_await Until([animator, is1th] {
    // The handle is captured by value and tested on each poll, so a rig destroyed during the wait
    // ends it instead of being read.
    if (!animator.Lives()) return true;
    auto playing = animator->Current();
    // The first place's rig is released shortly before its end: at time 0.96 in this state the
    // wait is over for it, while the other rigs run on to 1.
    bool isNearlyOver = is1th && playing.state == "Victory_Result_01" && playing.time > 0.95f;
    return !playing.clip || playing.time >= 1 || isNearlyOver;
  });
}

}

// Without a battle model this is false, so it has to be asked before the controller deletes the
// model.
bool IsBattleWon() {
  auto* battle = Battle::BattleData::Instance.get();
  return battle && battle->Condition == Battle::BattleData::BattleCondition::Win;
}

// The exchange leaves the member list empty while the old entries go to the sound manager for
// unloading.
void BattleResultAnimation::OnDestroyed() { SoundManager::Instance().UnLoadVoice(std::exchange(voices, {})); }

void BattleResultAnimation::SetRenderTexture(std::shared_ptr<RenderTarget> texture) {
  _animationRenderTexture = std::move(texture);
  // The caller shares this texture and creates it at 1 by 1, so it needs its real size before a
  // camera draws into it.
  Vec2 screen = Canvas::TopView().Pixels();
  _animationRenderTexture->Resize(int(screen.x), int(screen.y));
}

void BattleResultAnimation::Setup(std::function<void()> onCompleteAction) {
  Start(Present(IsBattleWon(), std::move(onCompleteAction)));
}

// The action is taken by value because the coroutine outlives the call that started it; a
// reference could dangle after the first wait.
Routine<> BattleResultAnimation::Present(bool isWin, std::function<void()> onCompleteAction) {
  (isWin ? winGround : loseGround)->SetActive(true);
  // Both sequences index into what this fills, so it must be finished before either begins.
  co_await LoadObject();
  if (isWin) {
    co_await Victory();
  } else {
    co_await Lose_Move_IE();
    // Victory captures the camera of its last rig by itself. In a defeat all fighters share one
    // camera, so it is captured here once they have fallen.
    CaptureCamera(_loseCamera->Get<Camera>());
    co_await Seconds(1);
  }
  onCompleteAction();
}

Routine<> BattleResultAnimation::LoadObject() {
  co_await NextFrame();
  // A copy: members may leave while the models load.
  auto members = BattleHubHandlerConverter::RoomMembers();
  for (auto& [userId, member] : members) {
    auto card = member ? CardOf(*member) : nullptr;
    auto unit = card ? Battle::Unit::Read(card->CharacterCardId, &*card) : nullptr;
    // A member without a card, unit or model is skipped entirely, which keeps actors and
    // victoryUnits equally long. If the second of three fails, the third member moves up to index
    // 1 and is shown as second.
    if (!unit) continue;
    Object model = co_await ModelUtility::CreateModel(card->CharacterCardId, Owner(), card);
    if (!model) continue;
    ModelUtility::SetupSkin(model.Get(), card->SkinIds);
    Battle::PrepareForFilming(*model, unit->ModelPosY);
    // Models stay hidden until their own turn in the sequence switches them on.
    model->SetActive(false);
    actors.push_back(model);
    victoryUnits.push_back(std::move(unit));
  }
}

// Plays the places backwards so that the first comes last: three actors give indices 2, 1, 0, two
// give 1, 0, and one gives just 0. Each step is awaited, so no two rigs play at once.
Routine<> BattleResultAnimation::Victory() {
  auto rigOf = [this](std::size_t place, auto load) {
    return LoadCamera(load(victoryUnits[place]->ModelName, victoryUnits[place]->CostumeName));
  };
  if (actors.size() == 3) {
    victoryMove3rdCamera = rigOf(2, ResourcesLoader::LoadVictory3rdModel);
    co_await Victory_Move_IE(victoryMove3rdCamera, actors[2], false);
  }
  if (actors.size() >= 2) {
    victoryMove2ndCamera = rigOf(1, ResourcesLoader::LoadVictory2ndModel);
    co_await Victory_Move_IE(victoryMove2ndCamera, actors[1], false);
  }
  if (actors.empty()) co_return;
  victoryMove1stCamera = rigOf(0, ResourcesLoader::LoadVictoryModel);
  co_await Victory_Move_IE(victoryMove1stCamera, actors[0], true);
  // The first place's rig is not destroyed after its move, so its camera is still there to be
  // redirected into the texture.
  auto* camera =
      victoryMove1stCamera ? victoryMove1stCamera->Child("Position_Offset_Camera/All/Camera") : nullptr;
  if (camera) CaptureCamera(camera->Get<Camera>());
}

Routine<> BattleResultAnimation::Victory_Move_IE(Object rig, Object model, bool is1th) {
  // A missing rig or model skips this place without a wait, and the sequence goes on.
  if (!rig || !model) co_return;
  model->SetActive(true);
  auto *mount = rig->Child("Position_Offset_Camera"), *offset = OffsetOf(*model);
  if (mount && offset) {
    Vec3 place = mount->LocalPosition();
    // Only the height is taken from the fighter. With the mount at (0, 1, 3) and the fighter's
    // offset at height 0.4, the mount ends at (0, 0.4, 3).
    mount->SetLocalPosition({place.x, offset->LocalPosition().y, place.z});
  }
  SoundManager::Instance().PlayOneShotSE(is1th ? SoundId::SE_BattleResultMVP
                                               : SoundId::SE_BattleResult2nd3rd);
  if (is1th) {
    Battle::PlayWithHair(*model, "Victory");
    PlayMVPCharacterVoice(victoryUnits.front()->CharacterId);
  }
  // The rig's animator sets the length of the scene, not the fighter's.
  co_await WaitForRig(rig->Get<Animator>(), is1th);
  // The first place stays standing, since its camera goes on to supply the board's background; the
  // others make room for the next.
  if (is1th) co_return;
  rig->Destroy();
  model->Destroy();
}

Routine<> BattleResultAnimation::Lose_Move_IE() {
  _loseCamera->SetActive(true);
  co_await NextFrame();
  for (auto& model : actors) {
    model->SetActive(true);
    // This must come before the model's own position is reset, as it moves the model's height into
    // the offset node. A model at height 0.3 gets an offset of 0.3 and then stands at 0 itself.
    if (auto* offset = OffsetOf(*model)) offset->SetLocalPosition({0, model->LocalPosition().y, 0});
    model->SetLocalPosition({Random::Between(-1.0f, 1.0f), 0, Random::Between(-1.0f, 1.0f)});
    model->SetLocalAngles({0, Random::Between(0.0f, 360.0f), 0});
    Battle::PlayWithHair(*model, "Die");
  }
  // A frame passes before the poll, because a fighter whose animator has no clip yet would count
  // as fallen.
  co_await NextFrame();
  co_await Until([this] {
    // Fighters without an animator or a clip do not hold up the others, and with no actors the
    // condition is true at once.
    return std::ranges::all_of(actors, [](auto& model) {
      auto* animator = model->template Get<Animator>();
      return !animator || !animator->Current().clip || animator->Current().time > 1;
    });
  });
  co_await Seconds(1);
}

void BattleResultAnimation::CaptureCamera(Camera* camera) {
  if (!camera) return;
  camera->target = _animationRenderTexture;
  camera->clears = true;
  // Zero alpha leaves the texture transparent wherever the camera draws nothing.
  camera->background = {0, 0, 0, 0};
  backgroundImage->SetTexture(_animationRenderTexture);
  backgroundImage->Owner().SetActive(true);
}

engine::Object* BattleResultAnimation::LoadCamera(const std::shared_ptr<Template>& rig) {
  if (!rig) return nullptr;
  engine::Object& built = rig->Build(&Owner());
  // The ground is another camera's.
  for (auto* camera : built.GetAllBelow<Camera>()) camera->layers = Layers::Only(LayerNamed("Default"));
  return &built;
}

engine::Object* BattleResultAnimation::LoadCamera(const std::string& path) {
  return LoadCamera(ResourcesLoader::LoadPrefab(path));
}

void BattleResultAnimation::PlayMVPCharacterVoice(int64_t characterId) {
  voices.emplace_back(characterId, VictoryVoices[std::size_t(Random::Between(0, VictoryVoices.size()))]);
  // Playing waits for the load callback. It takes the front entry, which is the one just added
  // because Victory calls this once per show.
  SoundManager::Instance().LoadVoice(voices, Bound(*this, [this] {
                                       auto& [speaker, name] = voices.front();
                                       SoundManager::Instance().PlayVoice(speaker, name, 1, 0, false);
                                     }));
}

}
