#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace Vorn {

// One kind of experience item that the player holds.
struct ExpItem {
  int64_t id = 0, rarity = 0;
  // Experience for each unit, and units held.
  int64_t value = 0, quantity = 0;
};

// How many units of which items bring `needed` experience, as pairs of id and count in the order of choosing.
// Rare items fill the gap as far as they don't overshoot, and commoner ones close it; a unit overshoots only
// when those can't. `isAffordable` is asked with the experience of the whole choice.
std::vector<std::pair<int64_t, int64_t>>
RecommendExpItems(std::vector<ExpItem> items, int64_t needed,
                  const std::function<bool(int64_t exp)>& isAffordable);

}
