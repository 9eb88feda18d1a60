/*
 * Carries out the rules that pieces share: hit points, attack rhythm, movement and statuses. A
 * move runs from MoveStart through one Move a tick to OnMoveEnd, and statuses can change its
 * length on the way, because the ticks needed are computed anew whenever they are asked for.
 * Losing the last hit point does not take a piece off the field; that is left to Dead and the
 * Leave methods. Whatever writes display updates or trigger flags needs the piece to belong to a
 * battle.
 */
#include "core/Battle/Pieces/Piece.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"

namespace Battle {

namespace {

int32_t Clamped(int64_t value) { return ToWhole<int32_t>(double(value)); }

}

void Piece::AddPassiveSkill(int64_t id, int32_t level) {
  if (id < 1) return;
  if (auto skill = PassiveSkill::Read(id, level)) PassiveSkills.push_back(std::move(*skill));
}

void Piece::HpDamaged(int32_t damage, Piece* attacker, bool IsActiveSkill, bool isDot, bool isSkillEffect) {
  int32_t left = Clamped(int64_t(Hp) - damage);
  表示更新が必要な方々::ダメージ情報 record(*this, attacker, damage);
  record.スキル = isSkillEffect;
  record.アクティブスキルかな = IsActiveSkill;
  record.Dotダメージかな = isDot;
  // Only the blow that crosses from life to death is fatal: 5 hit points less 8 leave -3, and a
  // further hit on -3 is not fatal again. So the finisher is not replaced by later hits on the
  // dead.
  record.致命傷 = Hp >= 1 && left <= 0;
  Hp = left;
  if (record.致命傷) FinisherId = record.Attacker.Id;
  battle->表示更新が必要な方々.ダメージを受けた方.push_back(record);

  auto& triggers = battle->Trigger管理;
  using enum Trigger管理::TriggerFlag;
  triggers.SetFlag(Id, Damaged);
  if (!attacker) return;
  if (!isSkillEffect && 移動種別 == MoveType::Fly) triggers.SetFlag(attacker->Id, FlyAttacked);
  if (!isSkillEffect && 移動種別 == MoveType::Walk) triggers.SetFlag(attacker->Id, WalkAttacked);
  if (record.致命傷) triggers.SetFlag(attacker->Id, Defeated);
}

void Piece::HpHeal(int32_t heal) { Hp = Clamped(std::min<int64_t>(MaxHp, int64_t(Hp) + heal)); }

// With 10 hit points a price of 30 leaves 1, and 9 is recorded as paid. At 0 or below, Hp is its
// own lower bound and stays as it is. Unlike HpDamaged, this raises no trigger flags.
void Piece::HpConsumption(int32_t consumption, Piece* attacker, bool IsActiveSkill) {
  int32_t before = std::exchange(Hp, Clamped(std::max<int64_t>(int64_t(Hp) - consumption, std::min(Hp, 1))));
  表示更新が必要な方々::ダメージ情報 record(*this, attacker, Clamped(int64_t(before) - Hp));
  record.スキル = true;
  record.アクティブスキルかな = IsActiveSkill;
  battle->表示更新が必要な方々.ダメージを受けた方.push_back(record);
}

void Piece::Dead() {
  Hp = 0;
  IsRetire = true;
  battle->表示更新が必要な方々.死んだ方.push_back(Id);
}

void Piece::LeaveByRetreat(bool isReset) {
  Hp = 0;
  IsRetire = true;
  if (!isReset) battle->表示更新が必要な方々.撤退した方.push_back(Id);
}

void Piece::LeaveBySelfDestruct(bool isReset) {
  Hp = 0;
  // Sets IsHaraKiri but not IsRetire, unlike the other two ways to leave.
  IsHaraKiri = true;
  if (!isReset) battle->表示更新が必要な方々.自爆した方.push_back(Id);
}

void Piece::NoAttack() { battle->表示更新が必要な方々.攻撃してない方.push_back(Id); }

bool Piece::IsAttackCoolTickEnd() const {
  // Burn doubles the wait: a cool time of 20 ticks then takes 40.
  return float(AttackCoolTick) * (HaveBurn() ? 2.0f : 1.0f) <= float(AttackElapsedTick);
}

void Piece::Attacked(const std::vector<Piece*>& targets) {
  // The wait starts again even when there are no targets.
  AttackElapsedTick = 0;
  for (auto* target : targets) {
    target->HpDamaged(Utility::CalcNomalDamage(this, target), this, false, false, false);
  }
  if (!targets.empty()) SetDirection(CalcDirection(*targets.front()));
}

Piece::DirectionType Piece::CalcDirection(const Piece& target) const {
  using enum DirectionType;
  auto way = target.CurrentPosition - CurrentPosition;
  // Nearer than that counts as the same spot.
  constexpr float spot = 9.9999994e-11f;
  if (way.x * way.x + way.y * way.y < spot) {
    switch (target.Direction) {
    case Up: return Down;
    case Right: return Left;
    case Left: return Right;
    default: return Up;
    }
  }
  // Quarters of 90 degrees; each takes the diagonal at its left-hand end.
  if (way.x > 0 && way.y <= way.x && way.y > -way.x) return Right;
  if (way.x < 0 && way.y < -way.x && way.y >= way.x) return Left;
  return way.y < 0 ? Down : Up;
}

void Piece::SetDirection(DirectionType direction) {
  Direction = direction;
  battle->表示更新が必要な方々.方向転換した方.push_back(Id);
}

float Piece::MoveSpead() const {
  return _moveSpeed + float(SumStatusEffect(SkillEffectType::MoveSpdStatusFix) / 15);
}

float Piece::MoveStatueCoef() const {
  // The sum is in percent: -30 gives 0.7.
  return 1 + float(SumStatusEffect(SkillEffectType::MoveSpdStatusCoef)) / 100;
}

float Piece::NecessaryTick() const {
  float ticks = ToDistance / (MoveSpead() * MoveStatueCoef());
  return HaveFreeze() ? ticks * 2 : ticks;
}

float Piece::MoveNecessaryTick() {
  float ticks = NecessaryTick();
  if (ticks != _moveNecessaryTick) {
    _moveNecessaryTick = ticks;
    // In single precision this can lose a tick.
    if (ticks > 0) MoveElapsedTick = ToWhole<int32_t>(ticks * (float(MoveElapsedTick) / ticks));
  }
  return ticks;
}

void Piece::MoveStart(Coord destination) {
  // A piece that is under way starts anew from where it is now. This must be asked before the
  // fields below change, as IsMove computes with the old distance.
  if (IsMove()) SourcePosition = CurrentPosition;
  DestinationZoneCoord = destination;
  DestinationPosition = Zone::ToVector2(destination);
  ToDistance = (DestinationPosition - SourcePosition).Length();
  _moveNecessaryTick = NecessaryTick();
  if (_moveNecessaryTick > 0) MoveElapsedTick = 0;
  _isMove = true;
}

bool Piece::Move() {
  if (!IsMove()) return false;
  ++MoveElapsedTick;
  float necessary = MoveNecessaryTick();
  // A way of 10 ticks reaches its destination on the tenth call and ends on the eleventh. IsMove
  // has made sure that the divisor below is above zero.
  if (necessary < float(MoveElapsedTick)) {
    OnMoveEnd();
  } else {
    float done = std::clamp(float(MoveElapsedTick) / necessary, 0.0f, 1.0f);
    CurrentPosition = SourcePosition + (DestinationPosition - SourcePosition) * done;
  }
  return true;
}

void Piece::OnMoveEnd() {
  SourcePosition = CurrentPosition = DestinationPosition;
  DestinationZoneCoord = {};
  DestinationPosition = {};
  _isMove = false;
  MoveElapsedTick = 0;
}

void Piece::ZoneCodeUpdate() {
  // Rounds down rather than towards zero, so that -0.5 is zone -1, outside the field, and not zone
  // 0.
  CurrentZoneCoord = {ToWhole<int32_t>(std::floor(CurrentPosition.x)),
                      ToWhole<int32_t>(std::floor(CurrentPosition.y))};
}

int64_t Piece::SumStatusEffect(SkillEffectType type) const {
  int64_t sum = 0;
  for (auto& status : statusEffect) {
    if (status.StatusID == type) sum += status.Check();
  }
  return sum;
}

bool Piece::HaveStatusEffect(SkillEffectType type) const {
  return std::ranges::any_of(statusEffect, [type](auto& status) { return status.StatusID == type; });
}

void Piece::RemoveStatusEffect(SkillEffectType type) {
  // Removed this way, a status does not get its Finished call.
  std::erase_if(statusEffect, [type](auto& status) { return status.StatusID == type; });
}

void Piece::StatusEffectTickUpdate() {
  for (auto& status : statusEffect) {
    if (status.IsAlive()) status.TickUpdate();
  }
  // Only an AliveTime of exactly 0 ends a status; a negative one stays. Finished must not add or
  // remove statuses of this piece, because the list is being walked here.
  std::erase_if(statusEffect, [](StatusEffect& status) {
    if (status.AliveTime != 0) return false;
    status.Finished();
    return true;
  });
}

void Piece::SetAbnormalCondition(SkillEffectType type, const Piece* attacker) {
  battle->表示更新が必要な方々.状態異常を受けた方.emplace_back(*this, attacker, type);
}

void Piece::DeleteAbnormalCondition() { battle->表示更新が必要な方々.状態異常を消す方.push_back(Id); }

}
