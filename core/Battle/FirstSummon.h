#pragma once

#include <cstdint>

namespace Battle {

// The battle halts while the screen presents a unit that a member summons for the first time. The scene
// starts the halt; since no tick runs before it has, the halt begins after the same tick for everybody.
class FirstSummon {
public:
  static constexpr int32_t 初召喚待機時間 = 45; // three seconds

  bool IsStart = false;
  int32_t summonFreezeCount = 0;

  void Start() { summonFreezeCount = 0, IsStart = true; }
  bool IsEndFirstSummon() const { return IsStart && summonFreezeCount > 初召喚待機時間; }
  // One tick of the halt. The last one moves the tutorial on.
  void EndUpdate();
};

}
