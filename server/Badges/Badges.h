#pragma once

// Counts what waits for a player. Each subject adds its counters:
//
//   world.Get<Badges>().Add([&](int64_t userId, BadgeInfo& info) { info.NewPresentCount = Count(userId); });
//
// The two counters that are asked for one circle are answered by their subjects. Nothing changes in the
// database while the counters run, so they may wait for no other lock.

#include <functional>
#include <vector>

#include "core/Shared/Services/BadgeService.h"

namespace server {

class World;

class Badges {
public:
  using Counter = std::function<void(int64_t userId, VORN::BadgeInfo& badges)>;

  void Add(Counter counter) { counters_.push_back(std::move(counter)); }
  void Count(int64_t userId, VORN::BadgeInfo& badges) const {
    for (auto& counter : counters_) counter(userId, badges);
  }

private:
  std::vector<Counter> counters_;
};

void RegisterBadges(World& world);

}
