#pragma once

#include <cstdint>

namespace Battle {

class BattleData;

// The battle halts while the screen presents a unit that a member summons for the first time. The scene
// starts the halt; since no tick runs before it has, the halt begins after the same tick for everybody.
class FirstSummon {
public:
  explicit FirstSummon(BattleData& battle) : battle_(battle) {}

  static constexpr int32_t 初召喚待機時間 = 45; // three seconds

  bool IsStart = false;
  int32_t summonFreezeCount = 0;

  void Start() { summonFreezeCount = 0, IsStart = true; }
  int32_t RemainingTicks() const { return IsStart ? 初召喚待機時間 + 1 - summonFreezeCount : 0; }
  bool IsEndFirstSummon() const { return IsStart && summonFreezeCount > 初召喚待機時間; }
  // One tick of the halt. The last one moves the tutorial on.
  void EndUpdate();

private:
  BattleData& battle_;
};

}
