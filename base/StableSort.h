#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace base {

// Orders the items by `keyOf(item)`, which is asked once for each; equal ones keep their order. It stands in
// for std::stable_sort, whose implementation in GCC 12's library makes clang warn.
template <class T, class KeyOf> void StableSortBy(std::vector<T>& items, const KeyOf& keyOf) {
  std::vector<std::pair<std::decay_t<decltype(keyOf(items[0]))>, std::size_t>> places;
  for (std::size_t i = 0; i < items.size(); ++i) places.emplace_back(keyOf(items[i]), i);
  std::sort(places.begin(), places.end());
  std::vector<T> sorted;
  for (auto& place : places) sorted.push_back(std::move(items[place.second]));
  items = std::move(sorted);
}

}
