#pragma once

// The players' devices check in each time they come home. Subjects that take note of it, or have something to
// give then, listen:
//
//   world.Get<Checkins>().Listen([&](int64_t userId, Checkins::Rewards& rewards) { … });

#include <functional>
#include <vector>

#include "core/Shared/Services/RewardInfo.h"

namespace server {

class Checkins {
public:
  using Rewards = VORN::List<VORN::Ref<VORN::RewardInfo>>;
  // Adds what the player has been given, and is told about.
  using Listener = std::function<void(int64_t userId, Rewards& rewards)>;

  // While the server starts.
  void Listen(Listener listener) { listeners_.push_back(std::move(listener)); }
  Rewards CheckIn(int64_t userId) const {
    auto rewards = Rewards::Empty();
    for (auto& listener : listeners_) listener(userId, rewards);
    return rewards;
  }

private:
  std::vector<Listener> listeners_;
};

}
