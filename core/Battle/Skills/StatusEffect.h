#pragma once

// What lasts on a piece after a skill: more attack, less speed, a burn. The rules sum the values of one type,
// or ask whether one is there; nothing merges or refreshes them. Burn, freeze, paralysis and poison are shown
// on their target, and removed by the protections against them.

#include <cstdint>
#include <optional>

#include "core/Battle/Skills/SkillEffectType.h"

namespace Battle {

class Piece;

class StatusEffect {
public:
  SkillEffectType StatusID = SkillEffectType::None;
  int32_t value = 0;
  Piece* skillUser = nullptr;
  Piece* target = nullptr;
  // In ticks; -1 for no end.
  int32_t AliveTime = -1;
  int32_t MaxAliveTime = -1;

  bool IsInfinity() const { return AliveTime == -1; }
  bool IsAlive() const { return AliveTime > 0; }
  void TickUpdate() {
    if (AliveTime >= 1) --AliveTime;
  }
  void SetAliveTime(int32_t seconds);
  // The value that the rules sum. A poison tells the percentage that it takes now, or -1: ten times in its
  // life, at even distances.
  int32_t Check() const;
  // Its time is over.
  void Finished();
};

class StatusEffectGenerater {
public:
  // A new status, or none for a type that leaves none. Its arrival is shown at once, and a protection removes
  // what it protects against.
  static std::optional<StatusEffect> Generate(Piece* skillUser, Piece& target, SkillEffectType type,
                                              int32_t value);
};

}
