#pragma once

// The player's stamina in a circle at this moment. The header tells how much there was when the server sent
// it, and when all of it will be back; in between, one point comes back every two hours.

#include <cstdint>
#include <optional>

#include "base/Time.h"

namespace Vorn {

struct CircleStamina {
  // What comes back by itself. Whoever buys stamina can have more.
  static constexpr int32_t Full = 10;
  static constexpr auto TimeOfOnePoint = base::TimeSpan::FromHours(2);

  int32_t points = 0;
  // None when all of it is back.
  std::optional<base::TimeSpan> untilNext;

  // None without an entry in the header.
  static std::optional<CircleStamina> In(int64_t circleId);
};

inline std::optional<int32_t> StaminaIn(int64_t circleId) {
  auto stamina = CircleStamina::In(circleId);
  return stamina ? std::optional(stamina->points) : std::nullopt;
}

}
