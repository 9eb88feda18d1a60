#pragma once

#include <cstdint>

namespace Vorn {

// How many awakening items a drawn card becomes when the player has it already. The server gives them, and
// the result screen shows the number without being told.
constexpr int32_t AwakeItemsForDuplicate(int32_t rarity) {
  return rarity == 3 ? 25 : rarity == 4 ? 60 : rarity == 5 ? 300 : 0;
}

}
