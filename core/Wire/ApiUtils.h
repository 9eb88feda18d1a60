#pragma once

#include <cstdint>

namespace Vorn {

// The game server's own endings of a call, sent in place of a gRPC status code together with a text for the
// player.
struct ApiUtils {
  // The same number as gRPC's "unknown": the player sees a fixed text, not the server's.
  static constexpr int32_t ErrorCodeUnKnown = 2;
  static constexpr int32_t ErrorCodeMaintenance = 100;
  static constexpr int32_t ErrorCodeBannedAccount = 2000;
  static constexpr int32_t AccountDeleteApplying = 4000;
};

}
