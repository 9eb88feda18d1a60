#pragma once

#include <map>
#include <vector>

#include "core/Battle/Lockstep/BattleSeat.h"
#include "core/Battle/Lockstep/StateHash.h"

namespace Battle {

// Stands in for the battle's scene where nobody looks: it does to the battle whatever presenting it would do,
// and nothing else. Several can play in one program.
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
  void ResetDestroyComboCount() override;
  void ReceiveStamp(int64_t, int64_t) override {}
  void Call入力共有(const 入力&) override {}
  void Call時刻合わせ() override {}

  std::vector<Mark> marks;
  // The state before the phases of `watchedTick`, to find out where two battles part.
  int64_t watchedTick = -1;
  std::vector<StateValue> watched;

protected:
  // Call it after the battle has run, during a turn. False while a halt is on and nothing is presented.
  bool Present();
  virtual void AnnounceWave() {}

  BattleSeat seat;
  bool isMarking = true;

private:
  void CreditDefeats();

  int32_t shownCombo_ = 0;
  // Who struck the last blow, by victim.
  std::map<int32_t, int32_t> finishers_;
};

}
