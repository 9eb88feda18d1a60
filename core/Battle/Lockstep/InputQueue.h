#pragma once

// 入力管理 (keeper of inputs). What a player does changes nothing here at first: it goes to the hub, which
// numbers it and sends it to every member, the player included. Those copies wait for their tick. As long as
// one is missing that the hub has told of, the battle stands still.

#include <vector>

#include "core/Battle/Lockstep/Inputs.h"
#include "core/Battle/Running.h"

namespace Battle {

class 入力管理 {
public:
  // Where the player's decisions go.
  static constexpr Running<入力管理> Instance{};

  std::vector<入力> 入力確定; // done here, to be sent to the hub
  std::vector<入力> 処理待ち; // from the hub, waiting for their tick
  std::vector<入力> 処理済み; // applied
  // The number of the latest command that the hub has told of.
  int32_t CurrentSequenceNo = 0;

  // Whether every command up to that number is here.
  bool EntireCommand() const;
  bool Knows(int32_t sequenceNo) const;
};

template <> 入力管理* Running<入力管理>::get() const;

}
