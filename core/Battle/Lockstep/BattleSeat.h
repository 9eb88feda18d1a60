#pragma once

#include "core/Battle/BattleData.h"
#include "core/Battle/DisplayUpdates.h"
#include "core/Battle/Lockstep/InputQueue.h"
#include "core/Battle/Skills/TriggerFlags.h"

namespace Battle {

// A thread has one battle at a time. Bots that play together take turns, and so do the battles that a server
// follows: each is kept in a seat and runs, on whichever thread, only while a Turn lasts.
class BattleSeat {
public:
  class Turn {
  public:
    explicit Turn(BattleSeat& seat) : seat_(seat) { seat_.Swap(); }
    ~Turn() { seat_.Swap(); }
    Turn(const Turn&) = delete;

  private:
    BattleSeat& seat_;
  };

private:
  void Swap() {
    std::swap(battle_, BattleData::Instance);
    std::swap(inputs_, 入力管理::Instance);
    std::swap(updates_, 表示更新が必要な方々::Instance);
    std::swap(flags_, Trigger管理::Instance);
  }

  std::unique_ptr<表示更新が必要な方々> updates_;
  std::unique_ptr<Trigger管理> flags_;
  std::unique_ptr<入力管理> inputs_;
  std::unique_ptr<BattleData> battle_;
};

}
