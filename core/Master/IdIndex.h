#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <vector>

namespace Vorn {

// Finds the first place of an id. Some slots always stay empty, so a search ends after a step or two, most
// often without leaving the first one's cache line.
class IdIndex {
public:
  static constexpr std::size_t None = std::numeric_limits<std::size_t>::max();

  IdIndex() = default;
  template <class Id>
  explicit IdIndex(const std::vector<Id>& ids) : slots_(std::bit_ceil(ids.size() * 5 / 4 + 1)) {
    for (std::size_t i = 0; i < ids.size(); ++i) {
      auto& slot = slots_[SlotOf(ids[i])];
      if (!slot.place) slot = {ids[i], i + 1};
    }
  }

  std::size_t Find(int64_t id) const { return slots_.empty() ? None : slots_[SlotOf(id)].place - 1; }

private:
  struct Slot {
    int64_t id = 0;
    // Counted from 1; 0 is empty.
    std::size_t place = 0;
  };

  // The slot that holds the id, or the empty one where it would stand.
  std::size_t SlotOf(int64_t id) const {
    // Ids come in runs; the multiplication spreads them.
    auto at = std::size_t(uint64_t(id) * 0x9E3779B97F4A7C15u >> 20);
    while (true) {
      auto& slot = slots_[at &= slots_.size() - 1];
      if (!slot.place || slot.id == id) return at;
      ++at;
    }
  }

  std::vector<Slot> slots_;
};

}
