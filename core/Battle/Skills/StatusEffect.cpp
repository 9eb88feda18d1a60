/*
 * Makes the statuses that effects leave, sets their time and tells what they are worth at the
 * moment. The four abnormal conditions also remember user and target, since the target shows them
 * and has to be told when they end.
 */
#include "core/Battle/Skills/StatusEffect.h"

#include "core/Battle/Pieces/Piece.h"
#include "core/Battle/Utility.h"

namespace Battle {

using enum SkillEffectType;

void StatusEffect::SetAliveTime(int32_t seconds) {
  AliveTime = MaxAliveTime = Utility::SecToTick(float(seconds));
}

int32_t StatusEffect::Check() const {
  if (StatusID != Poison) return value;
  // With a MaxAliveTime of 150 the distance is 15: an AliveTime of 135 gives 5, and 134 gives -1.
  // Below 10 ticks the distance is 0, and the test avoids dividing by it.
  int32_t distance = MaxAliveTime / 10;
  int32_t rest = distance ? AliveTime % distance : AliveTime;
  return rest == 0 || AliveTime <= 1 ? 5 : -1;
}

void StatusEffect::Finished() {
  // Only the abnormal conditions have a target set; other statuses end without a word.
  if (target) target->DeleteAbnormalCondition();
}

std::optional<StatusEffect> StatusEffectGenerater::Generate(Piece* skillUser, Piece& target,
                                                            SkillEffectType type, int32_t value) {
  switch (type) {
  case AtkStatusCoef:
  case AtkStatusFix:
  case DefStatusCoef:
  case DefStatusFix:
  case MdefStatusCoef:
  case MdefStatusFix:
  case AtkSpdStatusCoef:
  case MoveSpdStatusCoef:
  case SummonCostCoef:
  case SummonCostFix:
  case MoveSpdStatusFix: return StatusEffect{.StatusID = type, .value = value};
  case Burn:
  case Freeze:
  case Paralysis:
  case Poison:
    target.SetAbnormalCondition(type, skillUser);
    return StatusEffect{.StatusID = type, .skillUser = skillUser, .target = &target};
  // Clears a burn that is already there; SkillEffect::InvalidCheck keeps new ones off while the
  // protection lasts.
  case InvalidBurn: target.RemoveStatusEffect(Burn); break;
  case InvalidFreeze: target.RemoveStatusEffect(Freeze); break;
  case InvalidParalysis: target.RemoveStatusEffect(Paralysis); break;
  case InvalidPoison: target.RemoveStatusEffect(Poison); break;
  case InvalidAll:
    for (auto special : {Burn, Freeze, Paralysis, Poison}) target.RemoveStatusEffect(special);
    break;
  default: return std::nullopt;
  }
  return StatusEffect{.StatusID = type};
}

}
