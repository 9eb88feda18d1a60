#include "client/Scenes/Battle/Pieces/PieceObjectLink.h"

#include <algorithm>

#include "base/Random.h"
#include "client/Common/BattleModels/Presentation.h"
#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Board/CameraController.h"
#include "client/Scenes/Battle/Gauges/PieceGauges.h"
#include "client/Scenes/Battle/Hud/CombinationSkillButton.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Ui/Instantiate.h"
#include "core/Battle/BattleData.h"
#include "engine/View/WorldSprite.h"

namespace Battle {

using engine::Colour;
using engine::Object;
using Vorn::Instantiate;

namespace {

constexpr int FinisherVoicePercent = 3;
constexpr engine::Vec2 FeedbackOffset{0, 200};

BattleLayerObjectLink& Layers() { return *BattleObjectLink::Instance->LayerObjectLink; }

}

PieceObjectLink::PieceObjectLink(const Battle::Piece& piece, const char* prefabPath) : data_(piece) {
  Piece = Instantiate<PieceView>(prefabPath, Layers().objectLayer.Get());
  Piece->Init(piece);
  Piece->SetActive(false);
}

Object& PieceObjectLink::Attach(const char* path, Object& layer, engine::Vec2 offset) {
  auto& follower = Instantiate<BoardFollower>(path, &layer);
  follower.target = Piece->Foot();
  follower.offset = offset;
  follower.Owner().SetActive(false);
  return follower.Owner();
}

void PieceObjectLink::Enter(float lift) {
  auto* zone = BattleData::Instance->ZoneUnder(data_);
  Piece->UpdatePosition(data_.DisplayPosition(), true);
  Piece->SetModelPositionY((zone ? zone->UnitPositionY : 0) + lift, data_.ModelPosY);
  Piece->SetDirection(data_.Direction);
  Piece->SetActive(true);
  ShowHp();
}

engine::Vec3 PieceObjectLink::Spot(float height) const {
  return {data_.CurrentPosition.x, height, data_.CurrentPosition.y};
}

void PieceObjectLink::SetAnimatorSpeed(float speed) {
  if (Piece) Piece->SetAnimatorSpeed(speed);
}

void PieceObjectLink::Move() {
  if (!Piece) return;
  Piece->UpdatePosition(data_.DisplayPosition());
  // The view sees for itself whether the piece has come further.
  Piece->SetMove(true);
}

void PieceObjectLink::SetAppearance(bool isBoss) {
  if (Piece) Piece->SetAppearance(isBoss);
}

void PieceObjectLink::SetDirection() {
  if (Piece) Piece->SetDirection(data_.Direction);
}

void PieceObjectLink::Attack() {
  if (Piece) Piece->SetAttack();
}

void PieceObjectLink::NoAttack() {
  if (Piece) Piece->SetNoAttack();
}

void PieceObjectLink::SpecialAttack() {
  if (Piece) Piece->SetSpecialAttack();
}

void PieceObjectLink::Damaged(const Updates::ダメージ情報& damage) {
  if (!Piece) return;
  Piece->SetDamage(damage);
  ShowNumber(damage.ダメージ量, Colour::FromHex(0xF9F9F9), Colour::FromHex(0x2D2D2D, 128 / 255.0f));
  ShowHp();
}

void PieceObjectLink::Healed(int32_t heal) {
  // Healing reaches the unhurt too.
  if (!Piece || heal <= 0) return;
  Piece->SetHeal();
  ShowNumber(heal, Colour::FromHex(0x46EF12), Colour::FromHex(0x0A5812, 128 / 255.0f));
  ShowHp();
}

void PieceObjectLink::ShowNumber(int32_t number, Colour text, Colour outline) {
  constexpr engine::Vec2 Fan[] = {{0, 0}, {-44, 34}, {30, 62}, {-30, -22}};
  auto& shown = Instantiate<DamageText>(DamageTextPrefabPath, Layers().uiLayer.Get());
  auto place = Layers().WorldToCanvas(Piece->Foot().Position()) + Fan[numbers_++ % std::size(Fan)];
  shown.Owner().SetLocalPosition({place, 0});
  shown.SetTextColor(text);
  shown.SetOutlineColor(outline);
  shown.Init(number);
}

void PieceObjectLink::Abnormaled(const Updates::状態異常情報& state) {
  if (Piece) Piece->SetAbnormale(state);
}

void PieceObjectLink::DefenseEffect(const Updates::防御者情報& guard) {
  if (Piece) Piece->DefenseEffect(guard);
}

void PieceObjectLink::PassiveActivation() {
  if (Piece) Piece->PassiveActivation();
}

void PieceObjectLink::DeleteAbnormaled() {
  if (Piece) Piece->DeleteAbnormale();
}

void PieceObjectLink::Dead(Action action, bool isWaveChange) {
  if (Piece && !isWaveChange) Piece->SetDead(std::move(action), true);
}

void PieceObjectLink::Finished() {
  if (Piece) Piece->SetFinisher();
}

void PieceObjectLink::Retreat(Action action) {
  if (Piece) Piece->SetRetreat(std::move(action));
}

void PieceObjectLink::HaraKiri() {
  if (Piece) Piece->SetDisposal();
}

UnitObjectLink::UnitObjectLink(const Battle::Unit& unit)
    : PieceObjectLink(unit, PiecePrefabPath), Unit(unit) {
  UnitGauge = Attach(UnitGaugePrefabPath, *Layers().gaugeLayer, GaugeOffSet).Get<UI::UnitGauge>();
  UnitGauge->Setup(unit);
  skillActiveIcon = Attach(SkillActiveIconPath, *Layers().skillAcativePanelLayer, PanelMinOffSet);
  combinationSelectIcon = Attach(CombinationSelectPath, *Layers().skillAcativePanelLayer, PanelMinOffSet);
  if (!unit.IsDead()) Enter(0);
}

void UnitObjectLink::Respawn() {
  Enter(0);
  Piece->SetRespawn();
  UnitGauge->Owner().SetActive(true);
  Move();
}

void UnitObjectLink::Move() {
  PieceObjectLink::Move();
  PlaceIcons();
}

void UnitObjectLink::PlaceIcons() {
  auto& camera = *BattleObjectLink::Instance->CameraController;
  float rate = camera.GetZoomRate();
  for (auto& icon : {skillActiveIcon, combinationSelectIcon}) {
    icon->Get<BoardFollower>()->offset = PanelMinOffSet + PanelMaxOffSet * (rate * rate * rate);
    // Their pictures hang below that place; grown with the board, they stay just over the head.
    icon->SetLocalScale(engine::Vec3(UI::CameraController::defaultCameraPosition.z / camera.GetZoom()));
  }
}

void UnitObjectLink::UpdateGaugePosition() {
  if (!Unit.ActiveSkill || Unit.IsDead()) return;
  PlaceIcons();
  auto& button = *BattleObjectLink::Instance->InformationObjectLink->combinationSkillButton;
  using Member = UI::CombinationSkillButton::CombinationActivateData;
  int64_t selfId = BattleData::Instance->SelfId;
  bool isReady = Unit.IsActiveSkillActivate(), isJoining = button.IsActive(), isOwn = Unit.MemberId == selfId;
  skillActiveIcon->SetActive(isReady && !isJoining);
  combinationSelectIcon->SetActive(isJoining && isOwn &&
                                   !std::ranges::count(button.ActivatorList, selfId, &Member::UserId));
  if (isReady && isJoining && isOwn && std::ranges::count(button.ActivatorList, Id(), &Member::UnitId))
    Piece->SetSkillAvailable();
  else
    Piece->DestorySkillAvailableEffect();
}

void UnitObjectLink::Dead(Action action, bool isWaveChange) {
  if (isWaveChange) return Hide();
  HideIcons();
  PieceObjectLink::Dead(ThenHide(std::move(action)), false);
}

void UnitObjectLink::Retreat(Action action) {
  HideIcons();
  PieceObjectLink::Retreat(ThenHide(std::move(action)));
}

void UnitObjectLink::HaraKiri() {
  PieceObjectLink::HaraKiri();
  Hide();
  Presentation::CreateExplosionEffect(*Layers().objectLayer, Spot(0.5f));
}

PieceObjectLink::Action UnitObjectLink::ThenHide(Action action) {
  return [this, action = std::move(action)] {
    if (action) action();
    Hide();
  };
}

void UnitObjectLink::ShowHp() { UnitGauge->hpGauge->UpdateValue(Unit.Hp, Unit.MaxHp); }

void UnitObjectLink::HideIcons() {
  skillActiveIcon->SetActive(false);
  combinationSelectIcon->SetActive(false);
}

void UnitObjectLink::Hide() {
  Piece->SetActive(false);
  UnitGauge->Owner().SetActive(false);
  HideIcons();
}

EnemyObjectLink::EnemyObjectLink(const Battle::Piece& enemy)
    : PieceObjectLink(enemy, EnemyPiecePrefabPath), Enemy(enemy) {
  EnemyGauge = Attach(EnemyGaugePrefabPath, *Layers().gaugeLayer, GaugeOffSet).Get<UI::EnemyGauge>();
  EnemyGauge->Setup(enemy);
  // In a crowd, the units' names stay readable.
  EnemyGauge->Owner().MoveToFirst();
  // It may be struck before its first step.
  Piece->UpdatePosition(enemy.DisplayPosition(), true);
  if (!dynamic_cast<const ImmotileEnemy*>(&enemy)) return;
  Move();
  Piece->SetDirection(Battle::Piece::DirectionType::Down);
}

void EnemyObjectLink::Move() {
  PieceObjectLink::Move();
  if (!Piece || std::exchange(isFirstStep, true)) return;
  Piece->SetActive(true);
  EnemyGauge->SetActive(true);
  if (auto* walker = dynamic_cast<const Battle::Enemy*>(&Enemy)) SetAppearance(walker->IsBoss);
}

void EnemyObjectLink::Dead(Action action, bool isWaveChange) {
  PieceObjectLink::Dead(
      [this, action = std::move(action)] {
        if (action) action();
        SetDead();
      },
      isWaveChange);
}

void EnemyObjectLink::Retreat(Action action) {
  PieceObjectLink::Retreat(std::move(action));
  SetDead();
}

void EnemyObjectLink::ShowHp() {
  if (EnemyGauge) EnemyGauge->hpGauge->UpdateValue(Enemy.Hp, Enemy.MaxHp);
}

void EnemyObjectLink::SetDead() {
  Discard();
  Credit();
}

void EnemyObjectLink::Discard() {
  if (Piece) Piece->Owner().Destroy();
  if (EnemyGauge) EnemyGauge->Owner().Destroy();
  Piece = nullptr, EnemyGauge = nullptr;
}

void EnemyObjectLink::Credit() {
  if (std::exchange(isCredited_, true)) return;
  auto* walker = dynamic_cast<const Battle::Enemy*>(&Enemy);
  if (Enemy.FinisherId < 1) {
    Presentation::CreateExplosionEffect(*Layers().objectLayer, Spot(0));
  } else if (auto* finisher = BattleObjectLink::Instance->FindUnit(Enemy.FinisherId)) {
    if (!walker || !walker->IsBoss) Applaud(*finisher);
  }
  BattleData::Writable()->CreditDefeat(Enemy);
  BattleController::Instance->IncrementDestoryComboCount();
}

void EnemyObjectLink::Applaud(UnitObjectLink& finisher) {
  auto& unit = finisher.Unit;
  if (!unit.IsDead() && base::Random::Between(0, 100) < FinisherVoicePercent) finisher.Finished();
  if (unit.ScoreType == Zone::ScoreType::None) return;
  auto& mark =
      Instantiate<Object>(ScoreEffectPath + std::to_string(int(unit.ScoreType)), Layers().uiLayer.Get());
  mark.SetLocalPosition({Layers().WorldToCanvas(finisher.Piece->Foot().Position()) + FeedbackOffset, 0});
}

TacticalPieceObjectLink::TacticalPieceObjectLink(const Battle::TacticalPiece& piece)
    : PieceObjectLink(piece, PiecePrefabPath), TacticalPiece(piece) {
  PieceGauge = Attach(UnitGaugePrefabPath, *Layers().gaugeLayer, GaugeOffSet).Get<UI::TacticalPieceGauge>();
  PieceGauge->Setup(piece);
  if (!piece.IsDead()) Enter(0);
}

void TacticalPieceObjectLink::Respawn() {
  Enter(TacticalPiece.移動種別 == Battle::Piece::MoveType::Fly ? 1 : 0);
  PieceGauge->Owner().SetActive(true);
  Move();
}

void TacticalPieceObjectLink::Damaged(const Updates::ダメージ情報& damage) {
  PieceObjectLink::Damaged(damage);
  ShowEffect(HitEffectPath + std::to_string(base::Random::Between(1, 4)));
}

void TacticalPieceObjectLink::Dead(Action action, bool isWaveChange) {
  PieceObjectLink::Dead(std::move(action), isWaveChange);
  Piece->SetActive(false);
  PieceGauge->Owner().SetActive(false);
  ShowEffect(DeadEffectPath);
}

void TacticalPieceObjectLink::ShowHp() {
  PieceGauge->hpGauge->UpdateValue(TacticalPiece.Hp, TacticalPiece.MaxHp);
}

void TacticalPieceObjectLink::ShowEffect(const std::string& path) {
  Instantiate<Object>(path, Layers().objectLayer.Get()).SetLocalPosition(Spot(0.5f));
}

}
