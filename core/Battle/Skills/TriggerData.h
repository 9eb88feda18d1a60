#pragma once

// What a passive skill waits for. Most triggers ask whether something has happened to their holder in this
// tick (TriggerFlags.h); the others look at the holder or count for themselves.

#include <cstdint>
#include <optional>

#include "base/Enum.h"

namespace Battle {

class Piece;

ENUM(TimingType, None, OnlyOnce, Dead, Enter, Damaged, Blocked, Defeated, WalkAttacked, FlyAttacked,
     TimeInterval, UnderrunHpRate, OverrunHpRate, Destruct)

class TriggerData {
public:
  int64_t Id = 0;
  TimingType Type = TimingType::None;
  int32_t Value = 0;

  // None for a row without a kind of trigger that can fire.
  static std::optional<TriggerData> Read(int64_t id);

  // Asking counts: once-only triggers and intervals go on by it.
  bool TriggerCheck(const Piece& holder);

  // OnlyOnce: it has not fired yet.
  bool isActive = true;
  // TimeInterval: how often it was asked since it fired, and how often it has to be.
  int32_t Tick = 0;
  int32_t IntervalTick = 0;
};

}
