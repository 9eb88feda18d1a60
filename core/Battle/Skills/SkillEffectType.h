#pragma once

#include "base/Enum.h"

namespace Battle {

// What an effect does. From 5 to 19 and from 25 on it leaves a status on its target. Each effect's row has
// its type for an id.
ENUM(SkillEffectType, None = -1, HpDamage = 1, HpFixDamage, HpHeal, HpFixHeal, AtkStatusCoef, AtkStatusFix,
     DefStatusCoef, DefStatusFix, MdefStatusCoef, MdefStatusFix, AtkSpdStatusCoef, MoveSpdStatusCoef,
     SummonCostCoef, SummonCostFix, Burn, Freeze, Paralysis, Poison, MoveSpdStatusFix, AddSkillGauge,
     SubSkillGauge, AddSummonCost, SubSummonCost, HpConsumption, InvalidBurn, InvalidFreeze, InvalidParalysis,
     InvalidPoison, InvalidAll)

}
