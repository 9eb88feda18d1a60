/*
 * Converts between battle ticks and seconds and works out the damage of a blow, with normal and
 * skill damage both built on one formula.
 */
#include "core/Battle/Utility.h"

#include <algorithm>
#include <cmath>

#include "core/Battle/BattleData.h"

namespace Battle {

using enum SkillEffectType;

float Utility::TickToSec(int32_t tick) { return float(BattleTimer::TickInterval * tick); }

int32_t Utility::SecToTick(float sec) {
  return ToWhole<int32_t>(std::ceil(double(sec) / BattleTimer::TickInterval));
}

int32_t Utility::CalcDamage(const Piece* attacker, Piece* victim, int32_t skillValue, bool isDefBuffCheck) {
  if (!attacker || !victim) return 0;
  bool isForce = attacker->IsForce;
  auto percent = [](const Piece* piece, SkillEffectType type) {
    return std::clamp<int64_t>(piece->SumStatusEffect(type), 0, 300);
  };
  // The skill's value is added after the clamp and may exceed it: effects of 350 count as 300, and
  // a skill of 150 makes 450, which is 5.5 times Atk.
  int64_t attackPercent = percent(attacker, AtkStatusCoef) + skillValue;
  int64_t defencePercent = percent(victim, isForce ? MdefStatusCoef : DefStatusCoef);
  float attack = (1 + float(attackPercent) / 100) * float(attacker->Atk);
  attack = attack + float(attacker->SumStatusEffect(AtkStatusFix));
  // Comes after the fixed bonus, so that is halved too, and the floor below sinks with it.
  if (attacker->HaveFreeze()) attack = attack * 0.5f;
  float defence = (1 + float(defencePercent) / 100) * float(isForce ? victim->ForceDef : victim->Def);
  defence = defence + float(victim->SumStatusEffect(isForce ? MdefStatusFix : DefStatusFix));

  float damage = attack - defence;
  // With attack 800 and defence 790 the difference is 10, but 50 is dealt; below an attack of 16
  // the floor is 1.
  float least = std::max(attack * 0.0625f, 1.0f);
  if (isDefBuffCheck && damage <= least)
    victim->battle->表示更新が必要な方々.防御した方.emplace_back(*victim);
  return ToWhole<int32_t>(std::max(damage, least));
}

int32_t Utility::CalcNomalDamage(const Piece* attacker, Piece* victim) {
  // Turns the 0 that CalcDamage returns for a missing piece into 1.
  return std::max(1, CalcDamage(attacker, victim, 0, true));
}

int32_t Utility::CalcSkillDamage(const Piece* attacker, Piece* victim, int32_t skillValue,
                                 double damageRate) {
  return std::max(1, ToWhole<int32_t>(CalcDamage(attacker, victim, skillValue, false) * damageRate));
}

}
