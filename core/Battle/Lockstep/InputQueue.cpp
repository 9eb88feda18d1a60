/*
 * Sets the tick in which an input is due and tells whether the announced commands have arrived.
 */
#include "core/Battle/Lockstep/InputQueue.h"

#include <algorithm>

#include "core/Battle/Lockstep/BattleTimer.h"

namespace Battle {

// A stamp in tick 100 makes the input due in tick 103.
void 入力Base::SetProcessedTick(int64_t tick) { Tick = tick + BattleTimer::HarmonizeInterval; }

bool 入力管理::EntireCommand() const {
  // The hub counts from 1, and no number is here twice.
  auto isTold = [this](const 入力& input) {
    int32_t number = BaseOf(input).SequenceNo;
    return number >= 1 && number <= CurrentSequenceNo;
  };
  // Holding 1, 3 and 4 when 3 is announced counts two: not complete.
  return std::ranges::count_if(処理待ち, isTold) + std::ranges::count_if(処理済み, isTold) ==
         CurrentSequenceNo;
}

bool 入力管理::Knows(int32_t sequenceNo) const {
  auto isIt = [sequenceNo](const 入力& input) { return BaseOf(input).SequenceNo == sequenceNo; };
  return std::ranges::any_of(処理待ち, isIt) || std::ranges::any_of(処理済み, isIt);
}

}
