/*
 * Chooses experience items greedily, from the rarest kind to the commonest, until the goal is
 * reached or nothing more can be taken.
 */
#include "client/Common/CardDetail/Growth/Recommendation.h"

#include <algorithm>

#include "base/StableSort.h"

namespace Vorn {

std::vector<std::pair<int64_t, int64_t>> RecommendExpItems(std::vector<ExpItem> items, int64_t needed,
                                                           const std::function<bool(int64_t)>& isAffordable) {
  base::StableSortBy(items, [](auto& item) { return -item.rarity; });
  int64_t remaining = 0, exp = 0;
  for (auto& item : items) remaining += item.value * item.quantity;

  std::vector<std::pair<int64_t, int64_t>> choice;
  for (auto& item : items) {
    if (exp >= needed) break;
    int64_t count = 0;
    auto canTake = [&] { return count < item.quantity && isAffordable(exp + item.value); };
    for (; canTake() && exp + item.value < needed; ++count) exp += item.value;
    // Now only commoner kinds are counted. With 100 needed, two units of 60 and three of 10, one
    // 60 leaves a gap of 40; the remaining 30 can't close it, so the second 60 is taken.
    remaining -= item.value * item.quantity;
    // A unit that can still be taken is the one that reaches the goal.
    if (canTake() && remaining <= needed - exp) {
      ++count;
      exp += item.value;
    }
    if (count) choice.emplace_back(item.id, count);
  }
  return choice;
}

}
