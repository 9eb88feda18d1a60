#pragma once

#include <vector>

#include "core/Battle/BattleData.h"
#include "core/Battle/Lockstep/StateHash.h"

namespace Battle {

// Stands in for the battle's scene where nobody looks: it does to the battle whatever presenting it would do,
// and nothing else. Each has a battle of its own, so several can play in one program, on any threads.
class StandIn : public IBattleScene {
public:
  // The hash of the battle's state in a tick, taken before its phases.
  struct Mark {
    int64_t tick;
    uint64_t hash;
    bool operator==(const Mark&) const = default;
  };

  bool Begin(BattleStart start);

  void SetAnimatorSpeed(float speed) override;
  void ReceiveStamp(int64_t, int64_t) override {}
  void Call入力共有(const 入力&) override {}
  void Call時刻合わせ() override {}

  std::vector<Mark> marks;
  // The state before the phases of `watchedTick`, to find out where two battles part.
  int64_t watchedTick = -1;
  std::vector<StateValue> watched;

protected:
  // Call it after the battle has run. False while a halt is on and nothing is presented.
  bool Present();
  virtual void AnnounceWave() {}

  std::unique_ptr<BattleData> battle;
  bool isMarking = true;
};

}
