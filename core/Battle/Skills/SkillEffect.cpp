/*
 * Carries out single effects of a skill. An effect either goes to the players' gauges and
 * resources, or visits its targets one by one, where it changes hit points at once or leaves a
 * status. Protections are checked before a target is touched, and the damage returned for each
 * target ends up in the log.
 */
#include "core/Battle/Skills/SkillEffect.h"

#include <algorithm>
#include <cmath>

#include "core/Battle/BattleData.h"
#include "core/Battle/Found.h"
#include "core/Battle/Texts.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

using enum SkillEffectType;

std::optional<SkillEffect> SkillEffect::Read(int32_t id) {
  auto* row = Found(Vorn::MasterDataCollection::FindSkillEffect(id), "SkillEffectObzekt", id);
  if (!row) return std::nullopt;
  auto type = ToEnum<Type>(row->type);
  // A type that can't be read drops the effect, so that Execute doesn't meet one without a
  // meaning.
  if (type == Type::None) return std::nullopt;
  return SkillEffect{.Id = row->id, .EffectType = type};
}

void SkillEffect::Execute(Piece* skillUser, const std::vector<Piece*>& targets, bool IsActiveSkill,
                          double damageRate, SkillEffectLog& log) const {
  log.被害ログ.clear();
  if (IsCombatZoneEffect()) return EffectOnPlayers(*skillUser);
  for (auto* target : targets) {
    // A protected target is skipped altogether and gets no entry in the log.
    if (!InvalidCheck(*target, EffectType)) continue;
    log.被害ログ.push_back({target->Id, Effect(skillUser, *target, IsActiveSkill, damageRate)});
  }
}

int32_t SkillEffect::Effect(Piece* skillUser, Piece& target, bool IsActiveSkill, double damageRate) const {
  // Single precision throughout: 5 percent of 999 are 49.
  auto percentOfMaxHp = [&] { return float(Value) / 100 * float(target.MaxHp); };
  auto& healed = target.battle->表示更新が必要な方々.回復した方;
  switch (EffectType) {
  case HpDamage:
  case HpFixDamage: {
    int32_t damage = Value;
    // The chain's rate counts only here: fixed damage, heals and payments ignore it.
    if (EffectType == HpDamage) damage = Utility::CalcSkillDamage(skillUser, &target, Value, damageRate);
    target.HpDamaged(damage, skillUser, IsActiveSkill, false, true);
    return damage;
  }
  case HpHeal: {
    // Capped by what is missing: at 1000 of 1200 hit points a value of 25 would give 300, but 200
    // are healed. The subtraction is done in 64 bits so that it can't overflow.
    auto heal = ToWhole<int32_t>(std::min(percentOfMaxHp(), float(int64_t(target.MaxHp) - target.Hp)));
    target.HpHeal(heal);
    healed.emplace_back(target, skillUser, heal);
    return 0;
  }
  case HpFixHeal:
    target.HpHeal(Value);
    healed.emplace_back(target, skillUser, Value);
    return 0;
  case HpConsumption: {
    auto consumption = ToWhole<int32_t>(percentOfMaxHp());
    target.HpConsumption(consumption, skillUser, IsActiveSkill);
    return consumption;
  }
  default: {
    // Rows of statuses are numbered by type.
    auto status = StatusEffectGenerater::Generate(skillUser, target, Type(Id), Value);
    if (!status) return 0;
    // Otherwise the status keeps the AliveTime of -1 that it was made with, and has no end.
    if (EnableTick > 0) status->SetAliveTime(EnableTick);
    target.AddStatusEffect(*status);
    return 0;
  }
  }
}

// The adding and the subtracting types take the same calls, so Value is passed on with its own
// sign. Resources go to the owner alone when a unit uses the skill, and to all members when
// another piece does.
void SkillEffect::EffectOnPlayers(Piece& skillUser) const {
  auto& battle = *skillUser.battle;
  if (EffectType == AddSkillGauge || EffectType == SubSkillGauge) {
    for (auto& [member, gauge] : battle.SkillGaugeValue) battle.RecoverySkillGauge(member, Value);
  } else if (skillUser.PieceType == Piece::Type::Unit) {
    battle.RecoverySummonResource(static_cast<Unit&>(skillUser).MemberId, Value);
  } else {
    for (int64_t member : battle.MemberIds) battle.RecoverySummonResource(member, Value);
  }
}

// Only the four abnormal conditions can be warded off, each by its own protection or by
// InvalidAll.
bool SkillEffect::InvalidCheck(const Piece& target, Type type) {
  auto isFreeOf = [&](Type protection) {
    return !target.HaveStatusEffect(protection) && !target.HaveStatusEffect(InvalidAll);
  };
  switch (type) {
  case Burn: return isFreeOf(InvalidBurn);
  case Freeze: return isFreeOf(InvalidFreeze);
  case Paralysis: return isFreeOf(InvalidParalysis);
  case Poison: return isFreeOf(InvalidPoison);
  default: return true;
  }
}

int32_t SkillEffect::GetSkillTextValueParcentage(int32_t effectId) {
  switch (Type(effectId)) {
  case SummonCostCoef:
  case SummonCostFix:
  case AddSkillGauge:
  case SubSkillGauge:
  case AddSummonCost:
  case SubSummonCost: return 1000;
  default: return 1;
  }
}

double SkillEffect::ValueInText(int32_t effectId, int32_t value) {
  // With a divisor of 1000, 1250 becomes 1.25 and is shown as 1.3, since std::round takes halves
  // away from zero; -40 becomes 0.
  float shown = float(value) / float(GetSkillTextValueParcentage(effectId));
  // Adding 0 turns a negative zero into a plain one.
  return std::round(double(shown) * 10) / 10 + 0.0;
}

}
