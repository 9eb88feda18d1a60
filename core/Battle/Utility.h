#pragma once

#include <cstdint>

#include "core/Cards/WholeNumber.h"

namespace Battle {

class Piece;

using Vorn::ToWhole;

// The formulas of the battle. Precision is part of them: 600 ms are 10 ticks, for in single precision they
// are a hair more than 9.
class Utility {
public:
  static float TickToSec(int32_t tick);
  static int32_t SecToTick(float sec);
  static int32_t MillisecToTick(int32_t millisec) { return SecToTick(float(millisec) / 1000); }

  // What a blow takes: attack less defence, but at least a sixteenth of the attack. `isDefBuffCheck` shows a
  // defence that held. 0 when either is missing.
  static int32_t CalcDamage(const Piece* attacker, Piece* victim, int32_t skillValue, bool isDefBuffCheck);
  static int32_t CalcNomalDamage(const Piece* attacker, Piece* victim);
  static int32_t CalcSkillDamage(const Piece* attacker, Piece* victim, int32_t skillValue, double damageRate);
};

}
