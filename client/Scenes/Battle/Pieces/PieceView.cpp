/*
 * Turns what the links report of a piece into movement, animations, effects and voices of its
 * view. Init has to come first: it keeps a pointer to the piece, which must outlive the view, and
 * builds the model that most later calls work on. UpdatePosition sets a goal and a countdown,
 * OnFrame moves the view and lets the countdown run on below zero, and SetMove reads it to tell a
 * walker from a piece that stands. Animations with something waiting for their end go through
 * PlayToEnd.
 */
#include "client/Scenes/Battle/Pieces/PieceView.h"

#include "base/Log.h"
#include "base/Random.h"
#include "client/Common/BattleModels/ModelEvents.h"
#include "client/Common/BattleModels/Presentation.h"
#include "client/Common/BattleSounds/BattleSounds.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Scenes/Battle/BattleAssets.h"
#include "client/Sound/SoundManager.h"
#include "core/Battle/BattleData.h"
#include "engine/Core/Loop.h"
#include "engine/Effects/Effect.h"
#include "engine/Figures/Figure.h"
#include "engine/Motion/Tweens.h"
#include "engine/View/WorldSprite.h"

namespace Battle {

using engine::Animator;
using engine::Object;
using Points = Vorn::CharacteAttachPoint;

namespace {

constexpr const char* SkillAvailable = "SkillAvailable";
// A tick and a half, so that the next place is known before this one is reached.
constexpr float GlideSeconds = 0.1f;
// A walker that has stood that long is blocked, or waits.
constexpr float HaltSeconds = 0.15f;
// Counted from the last hit that was shown: of strikes at 0, 0.05 and 0.13 seconds the second is
// dropped, and the third is shown because 0.13 exceeds 0.12.
constexpr double LeastHitInterval = 0.12;
// The share of a flinch that a beast plays before it walks on.
constexpr float FlinchShare = 0.5f;
constexpr float FlyingHeight = 0.3f;

}

// An entry alone blocks a second effect, even when the object it points to is gone. The effect can
// come again only after DestoryLoopEffect has taken the entry out.
void PieceEffectController::PlaySkillAvaliable(Object& model) {
  if (loopEffects.contains(SkillAvailable)) return;
  if (Object* effect = Presentation::CreateSkillAvailableEffect(model, Points::Of(model)))
    loopEffects[SkillAvailable] = effect;
  else
    base::Log::Error("スキル発動選択エフェクト再生失敗 => attachPoint " + model.Name());
}

void PieceEffectController::PlayPassiveSkillActivated(Object& model) {
  if (!Presentation::CreatePassiveSkillEffect(model, Points::Of(model)))
    base::Log::Error("スキル発動エフェクト再生失敗 => attachPoint " + model.Name());
}

void PieceEffectController::DestoryLoopEffect(const std::string& key) {
  // A key that isn't in the map yields an empty node, so ending an effect that never began does
  // nothing.
  auto effect = loopEffects.extract(key);
  if (effect && effect.mapped().Lives()) effect.mapped()->Destroy();
}

void PieceEffectController::DestoryAllLoopEffect() {
  while (!loopEffects.empty()) DestoryLoopEffect(std::string(loopEffects.begin()->first));
}

void PieceView::Init(const Piece& piece) {
  pieceData = &piece;
  SetModel(piece);
  auto* unit = dynamic_cast<const Unit*>(&piece);
  myMaker->SetActive(unit);
  foot->SetLocalScale({piece.ModelScale, 1, piece.ModelScale});
  if (!unit) return;
  engine::TurnTo(*myMaker, {0, 180, 0}, 1).SetEase(engine::Ease::Linear).SetLoops(engine::Endless);
  if (unit->SectionType == Zone::SectionType::A) pieceHeight = 0;
  if (unit->SectionType == Zone::SectionType::B) pieceHeight = 0.5f;
  image->colour = baseImage->colour =
      ColorPalette::GetPlayerColor(Vorn::BattleHubHandlerConverter::GetMemberNo(unit->MemberId));
}

void PieceView::SetModel(const Piece& piece) {
  if (auto* unit = dynamic_cast<const Unit*>(&piece)) {
    modelTpye = ModelTpye::Unit;
    pieceModel = Presentation::LoadUnitModelWithSkin(*unit, &Owner());
    characterId = unit->CharacterId;
  } else if (piece.PieceType == Piece::Type::Enemy || piece.PieceType == Piece::Type::TactialPiece) {
    modelTpye = piece.PieceType == Piece::Type::Enemy ? ModelTpye::Enemy : ModelTpye::Tactical;
    if (auto source = BattleAssets::ModelOf(piece)) pieceModel = source->Build(&Owner());
  } else {
    base::Log::Error("Unknown Piece");
  }
  if (!pieceModel) return;

  pieceModel->SetLocalScale(engine::Vec3(piece.ModelScale));
  attachPoint = Points::Of(*pieceModel);
  // The base takes the place of the figure's own shadow: all bases are drawn in one call.
  if (auto* figure = pieceModel->Get<engine::Figure>()) figure->hasShadow = false;
  if (!attachPoint->ShadowController) attachPoint->ShadowController = foot->Get<Vorn::ShadowController>();
  if (auto* event = pieceModel->Get<Vorn::EffectEvent>()) event->piece = &piece;
  Object* reference = attachPoint->Find(Points::Character1_Reference);
  if (reference && piece.移動種別 == Piece::MoveType::Fly) reference->SetLocalPosition({0, FlyingHeight, 0});
  animator = pieceModel->Get<Animator>();
  if (animator) Vorn::BattleSounds::Follow(*animator, modelTpye == ModelTpye::Enemy);
  if (attachPoint->HairRoot) hairAnimator = attachPoint->HairRoot->Get<Animator>();
  if (hairAnimator && !hairAnimator->controller) hairAnimator = nullptr;
}

void PieceView::OnFrame() {
  float delta = engine::Loop::Delta();
  // Takes the share of the remaining way that this frame has of the remaining time, which keeps
  // the speed even: with 0.1 s left, a frame of 0.02 s covers a fifth of the way, the next a
  // quarter of the rest, which is the same distance. The cap at 1 keeps a long frame from
  // overshooting.
  if (gliding_ > 0)
    Owner().SetLocalPosition(glm::mix(Owner().LocalPosition(), goal_, std::min(1.0f, delta / gliding_)));
  gliding_ -= delta;
  // Stands a walker down about 0.25 s after its last new goal: 0.1 s of glide and 0.15 s of
  // standing. At speed 0 it keeps its pose, so a halted board doesn't change it.
  if (gliding_ < -HaltSeconds && IsIn("Walk") && MoveRate > 0) Play("Fighting", "Fighting_Hair");
}

void PieceView::OnDisabled() {
  // Effects begin anew when they are shown again, which the next summon must not do.
  if (!pieceModel.Lives() || Owner().IsDestroyed()) return;
  // Goes before the sweep, which knows nothing of loopEffects: an entry left there would keep
  // PlaySkillAvaliable from showing the effect again.
  effectController->DestoryAllLoopEffect();
  for (auto* effect : pieceModel->GetAllBelow<engine::Effect>(true)) effect->Owner().Destroy();
}

void PieceView::SetAnimatorSpeed(float speed) {
  MoveRate = speed;
  if (animator) animator->speed = speed;
  if (hairAnimator) hairAnimator->speed = speed;
}

// The y of the battle is the z of the view. A repeated goal doesn't restart the countdown, which
// is how OnFrame learns that the piece stands; a jump sets it to 0, so SetMove won't start a walk
// after it.
void PieceView::UpdatePosition(Vector2 position, bool jumps) {
  engine::Vec3 goal{position.x, 0, position.y};
  if (jumps || !Owner().IsActive()) {
    Owner().SetLocalPosition(goal);
    gliding_ = 0;
  } else if (goal != goal_) {
    gliding_ = GlideSeconds;
  }
  goal_ = goal;
}

void PieceView::SetModelPositionY(float zoneY, float modelY) {
  myMaker->SetLocalPosition({0, pieceHeight + modelY + 0.1f, 0});
  foot->SetLocalPosition({0, zoneY, 0});
  // On a roof the base is sorted with the roof, on the road it lies under all that stands.
  baseImage->order = zoneY > 0 ? 0 : -4;
  if (!pieceModel) return;
  pieceModel->SetLocalPosition({0, zoneY, 0});
  if (Object* offset = attachPoint->Find(Points::Position_Offset)) offset->SetLocalPosition({0, modelY, 0});
}

// Needs UpdatePosition before it, as a walk starts only while a glide is under way.
void PieceView::SetMove(bool isMove) {
  // The battle also reports those who are blocked as moving.
  if (!isMove || gliding_ <= 0 || !animator) return;
  if (IsIn("Damage") && animator->Current().time < FlinchShare) return;
  if (!IsIn("Attack_01")) animator->Play("Walk", 0, false);
  if (hairAnimator && !hairAnimator->IsIn("Attack_01_Hair")) hairAnimator->Play("Walk_Hair", 0, false);
}

void PieceView::SetDirection(Piece::DirectionType direction) {
  // Directions count quarter turns, so a value of 3 turns the model by 270 degrees.
  if (pieceModel && !fixRotate) pieceModel->SetLocalAngles({0, 90 * float(direction), 0});
}

void PieceView::SetAppearance(bool isBoss) {
  if (pieceModel && modelTpye == ModelTpye::Enemy)
    Presentation::CreateEnemyAppearanceEffect(*pieceModel, isBoss, *attachPoint);
}

void PieceView::SetNoAttack() {
  if (animator) animator->SetFlag("EnemyVorn", true);
  if (hairAnimator) hairAnimator->SetFlag("EnemyVorn", true);
}

// A unit strikes only out of its stance, and the flag that SetNoAttack raised is lowered first; an
// enemy's blow starts from whatever state it is in. Tactics pieces play none.
void PieceView::SetAttack() {
  auto attack = [this](Animator* part, std::string_view stance, std::string_view blow) {
    if (!part || modelTpye == ModelTpye::Tactical) return;
    if (modelTpye == ModelTpye::Unit) {
      if (!part->IsIn(stance)) return;
      part->SetFlag("EnemyVorn", false);
    }
    part->Play(blow);
  };
  attack(animator.Get(), "Fighting", "Attack_01");
  attack(hairAnimator.Get(), "Fighting_Hair", "Attack_01_Hair");
}

void PieceView::SetSpecialAttack() {
  if (!IsActive() || pieceData->IsDead()) return;
  PlayToEnd("Special_Attack", "Special_Attack_Hair", [this] {
    // Asked again because the piece may have died while the animation ran, and the stance would
    // then replace its death.
    if (!pieceData->IsDead()) Play("Fighting", "Fighting_Hair");
  });
}

void PieceView::SetDamage(const Updates::ダメージ情報& damage) {
  if (!pieceModel || modelTpye != ModelTpye::Enemy || damage.Dotダメージかな) return;
  double now = engine::Loop::Time();
  // Skills pass at any time but also set hitAt_, so an ordinary blow right after one is dropped,
  // flinch included.
  if (!damage.アクティブスキルかな && now - hitAt_ < LeastHitInterval) return;
  hitAt_ = now;
  auto& attacker = damage.Attacker;
  auto* striker = BattleData::Instance->GetPiece(attacker.Id);
  auto create =
      damage.アクティブスキルかな ? Presentation::CreateSpecialHitEffect : Presentation::CreateHitEffect;
  create(*pieceModel, attacker.WeaponType, attacker.IsForce, *attachPoint, striker ? striker->Aliment : 0);
  // A boss flinches from skills only, or it would never be seen to walk.
  bool flinches = damage.アクティブスキルかな || !pieceData->IsBossEnemy();
  // Only a walk or a stance gives way to the flinch, so a blow in progress plays on. IsIn is false
  // without an animator, which covers the call behind it.
  if (flinches && (IsIn("Walk") || IsIn("Fighting"))) animator->Play("Damage");
}

void PieceView::SetHeal() { PlayVoice({"voice10"}); }

void PieceView::SetAbnormale(const Updates::状態異常情報& state) { ShowAbnormale(state.状態異常の種類); }

void PieceView::ShowAbnormale(SkillEffectType state) {
  DeleteAbnormale();
  abnormalState_ = state;
  if (pieceModel) abnormalEffect = Presentation::CreateAbnormalEffect(*pieceModel, state, *attachPoint);
}

void PieceView::UpdateAbnormale() {
  using enum SkillEffectType;
  // The last match in the list wins: Burn followed by Poison gives Poison.
  auto current = None;
  for (auto& status : pieceData->statusEffect) {
    for (auto state : {Burn, Freeze, Paralysis, Poison}) {
      if (status.StatusID == state) current = state;
    }
  }
  // An effect that is gone counts as None, so a state that outlasts it is shown anew, while one
  // still on show isn't started over.
  if (IsActive() && current != (abnormalEffect.Lives() ? abnormalState_ : None)) ShowAbnormale(current);
}

void PieceView::DeleteAbnormale() {
  if (abnormalEffect.Lives()) abnormalEffect->Destroy();
}

void PieceView::DefenseEffect(const Updates::防御者情報& guard) {
  if (pieceModel) Presentation::CreateDefenseEffect(*pieceModel, guard.IsForce, *attachPoint);
}

void PieceView::PassiveActivation() {
  if (pieceModel && IsActive()) Presentation::CreatePassiveSkillEffect(*pieceModel, *attachPoint);
}

// With isDead false nothing plays and the callback is dropped, not run.
void PieceView::SetDead(Action callback, bool isDead) {
  if (!isDead) return;
  PlayVoice({"voice13", "voice14", "voice15", "voice16"});
  PlayToEnd("Die", "Die_Hair", std::move(callback));
}

void PieceView::SetRetreat(Action callback) {
  PlayVoice({"voice32"});
  PlayToEnd("Withdraw", "Withdraw_Hair", std::move(callback));
}

void PieceView::SetRespawn() {
  // A retreat that is still playing would hide the unit when it ends.
  StopRoutines();
  Play("Entry", "Entry");
  if (pieceModel) Presentation::ShokanEffect(*pieceModel, GetIsForce(), *attachPoint, pieceData->Aliment);
}

void PieceView::SetFinisher() { PlayVoice({"voice11", "voice12"}); }
void PieceView::SetDisposal() { PlayVoice({"voice17", "voice18"}); }
void PieceView::PlaySpecial() { PlayVoice({"voice25", "voice26"}); }

void PieceView::SetSkillAvailable() {
  if (pieceModel && modelTpye == ModelTpye::Unit) effectController->PlaySkillAvaliable(*pieceModel);
}

void PieceView::SetPassiveSkillActivated() {
  if (pieceModel && modelTpye == ModelTpye::Unit) effectController->PlayPassiveSkillActivated(*pieceModel);
}

void PieceView::DestorySkillAvailableEffect() { effectController->DestoryLoopEffect(SkillAvailable); }

bool PieceView::IsIn(std::string_view state) const { return animator && animator->IsIn(state); }

void PieceView::Play(std::string_view body, std::string_view hair) {
  if (animator) animator->Play(body);
  if (hairAnimator) hairAnimator->Play(hair);
}

// Stops the routine of an earlier call, whose callback then never runs, so a new animation can't
// set off what was meant for the end of the old one.
void PieceView::PlayToEnd(std::string_view body, std::string_view hair, Action callback) {
  StopRoutines();
  Play(body, hair);
  // What can't be seen has nothing to wait for.
  if (IsActive() && animator)
    Start(AfterAnimation(animator, std::move(callback)));
  else if (callback)
    callback();
}

// The first look waits a frame, since Current could still tell of the state before Play. A time of
// 1 is the end of the clip; with no clip the wait ends too, so the callback isn't held for ever.
engine::Routine<> PieceView::AfterAnimation(engine::Handle<Animator> playing, Action callback) {
  co_await engine::NextFrame();
  co_await engine::Until([playing] { return !playing->Current().clip || playing->Current().time >= 1; });
  if (callback) callback();
}

// Picks one of the names at random, so the list must not be empty. A unit whose characterId is 0
// stays silent.
void PieceView::PlayVoice(std::initializer_list<const char*> names) {
  if (modelTpye != ModelTpye::Unit || characterId == 0) return;
  auto* name = names.begin()[base::Random::Between(0, int(names.size()))];
  Vorn::SoundManager::Instance().PlayVoice(characterId, name, 1, 0, false);
}

}
