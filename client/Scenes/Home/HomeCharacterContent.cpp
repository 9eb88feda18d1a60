/*
 * Shows one model for the selected deck card and drives its animation. SetDatum hands the cards to
 * the spin box, whose requests and selections come back as indices; a new index replaces the model
 * through ShowModel. Two routines do the slow work, `creating_` for loading and `playing_` for the
 * motion, and DeleteModel stops both before it removes anything. Initialize and SetModelSetting
 * have to come before SetDatum, or no event arrives and there is no root to put a model under.
 */
#include "client/Scenes/Home/HomeCharacterContent.h"

#include "client/Common/BattleModels/FilmedModel.h"
#include "client/Common/BattleModels/ModelEvents.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Sound/SoundEvent.h"
#include "core/Master/NamedRows.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

using namespace engine;

namespace {

// The place leaves room for a weapon on the right, but a bow is held out to the left.
void MakeRoomForBow(Object& model) {
  constexpr Vec3 stepAside{100, 0, 0};
  auto* figure = model.Get<Figure>();
  // Figures without a look, or with other clips than "bow", keep their place.
  if (!figure || !figure->GetLook() || figure->GetLook()->View(FigureSide::Front).clips != "bow") return;
  model.SetLocalPosition(model.LocalPosition() + stepAside);
}

}

void HomeCharacterContent::OnCreated() {
  if (!tapField) return;
  tapField->tapped.Add(Life(), [this] {
    if (!animator_.Lives()) return;
    // The running sequence has to stop first, or two routines would set states on the same
    // animator.
    playing_.Stop();
    playing_ = Start(Answer());
  });
}

void HomeCharacterContent::OnEnabled() {
  // True only after an earlier OnDisabled, so the first enabling builds nothing and leaves that to
  // SetDatum.
  if (std::exchange(isChangeDisable_, false)) ShowModel();
}

void HomeCharacterContent::OnDisabled() {
  DeleteModel();
  isChangeDisable_ = true;
}

void HomeCharacterContent::Initialize() {
  spinBox->Initialize();
  spinBox->SetRequestContentEvent(Bound(*this, [this](int32_t index) { OnRequestContent(index); }));
  spinBox->SetSelectContentEvent(Bound(*this, [this](int32_t index) { OnSelectContent(index); }));
}

void HomeCharacterContent::SetModelSetting(Handle<Object> parent, std::string layerName) {
  modelRoot = parent;
  modelLayerName = std::move(layerName);
}

void HomeCharacterContent::SetDatum(std::vector<Card> datum) {
  datum_ = std::move(datum);
  // Must be reset before Setup: -1 lets the first page request select a card, and makes index 0
  // count as new even if it was selected before.
  currentIndex_ = -1;
  arrows->SetActive(datum_.size() > 1);
  spinBox->Setup(int32_t(datum_.size()));
}

void HomeCharacterContent::PlayAnimation() {
  constexpr float holdSeconds = 1, fadeSeconds = 0.5f;
  // A fade still running from an earlier call would otherwise hide the image in the middle of this
  // one.
  overlayFade_.Kill();
  animation->Owner().SetActive(true);
  animation->SetAlpha(1);
  overlayFade_ = Sequence(*this).Wait(holdSeconds).Append(FadeTo(*animation, 0, fadeSeconds)).OnEnd([this] {
    animation->Owner().SetActive(false);
  });
}

void HomeCharacterContent::OnRequestContent(int32_t index) {
  // The first page shows somebody at once; later ones only once they have been chosen.
  if (currentIndex_ == -1) OnSelectContent(index);
}

void HomeCharacterContent::OnSelectContent(int32_t index) {
  // Selecting the shown card again would reload the model and restart its motion.
  if (index == currentIndex_) return;
  currentIndex_ = index;
  ShowModel();
}

void HomeCharacterContent::ShowModel() {
  if (!modelRoot || currentIndex_ < 0) return;
  DeleteModel();
  creating_ = Start(CreateModel(datum_[std::size_t(currentIndex_)]));
}

void HomeCharacterContent::DeleteModel() {
  // Stopped before the children are destroyed, so that a model still loading for the previous card
  // does not turn up beside the next one.
  creating_.Stop();
  playing_.Stop();
  if (tapField) tapField->StopVoice();
  if (!modelRoot.Lives()) return;
  while (Object* model = modelRoot->Child(0)) model->Destroy();
  currentModel_ = nullptr;
}

Routine<> HomeCharacterContent::CreateModel(Card card) {
  // How much larger than on its card somebody stands here.
  constexpr float closer = 1.1f;
  // A card id of 0 stands for no particular card and gets the first fighter; a negative id shows
  // nobody.
  int64_t id = card->CharacterCardId == 0 ? NamedRows::FirstFighter : card->CharacterCardId;
  if (id < 0) co_return;
  currentModel_ = co_await ModelUtility::CreateModel(id, modelRoot, card, modelLayerName);
  if (!currentModel_) co_return;
  // Multiplies the scale the model came with, so differences in size between models remain.
  currentModel_->SetLocalScale(currentModel_->LocalScale() * closer);
  MakeRoomForBow(*currentModel_);
  ModelUtility::SetupSkin(currentModel_.Get(), card->SkinIds);
  if (tapField) tapField->SetVoice(card->CharacterId, TapVoices);
  // The attack is only for show here: no sound, no effect.
  if (auto* sounds = currentModel_->Get<SoundEvent>()) sounds->SetEnabled(false);
  if (auto* effects = currentModel_->Get<EffectEvent>()) effects->SetEnabled(false);
  animator_ = currentModel_->Get<Animator>();
  if (animator_) playing_ = Start(PlayHomeAnimation());
}

Routine<> HomeCharacterContent::PlayHomeAnimation() {
  constexpr double idleSeconds = 1.5, secondsBetweenBlows = 2;
  Play("Idle");
  co_await Seconds(idleSeconds);
  Play("Idle_Fighting");
  // The animator needs a frame to take up the new state before its current clip can be asked for.
  co_await NextFrame();
  // With no clip playing there is no sequence to time, so the figure is just put into "Fighting"
  // and the routine ends.
  if (!animator_->Current().clip) co_return Play("Fighting");
  co_await Seconds(animator_->ClipLength("Idle_Fighting"));
  Play("Fighting");
  co_await NextFrame();
  // The flag that the battle sets while a unit has no target.
  for (auto* part : currentModel_->GetAllBelow<Animator>()) part->SetFlag("EnemyVorn", false);
  while (animator_.Lives()) {
    co_await NextFrame();
    if (!animator_->Current().clip) co_return Play("Fighting");
    // Skips the frames in which the attack is still playing, so the two seconds count from the
    // return to the fighting pose and not from the blow.
    if (!animator_->IsIn("Fighting")) continue;
    co_await Seconds(secondsBetweenBlows);
    Play("Attack_01");
  }
}

void HomeCharacterContent::Play(const std::string& state) { Battle::PlayWithHair(*currentModel_, state); }

Routine<> HomeCharacterContent::Answer() {
  Play("Talk");
  // Waits out the talking clip, then starts the whole sequence again from "Idle".
  co_await Seconds(animator_->ClipLength("Talk"));
  co_await PlayHomeAnimation();
}

}
