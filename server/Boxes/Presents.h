#pragma once

// The present box. Other subjects send what a player is to pick up there:
//
//   world.Get<Presents>().Send(userId, {RewardContentType::Gold, 0, 5000}, "シーズン報酬");
//
// A present waits for thirty days, which don't begin before the tutorial is over: its lessons keep a new
// player from the box. Once received, it is listed in the history.

#include "core/Shared/Services/PresentBoxService.h"
#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

class Presents {
public:
  using Infos = VORN::List<VORN::Ref<VORN::PresentInfo>>;
  using Rewards = VORN::Ref<VORN::PresentRewardInfo>;

  static constexpr int KeptDays = 30;
  // Also how far the history goes back.
  static constexpr size_t PageSize = 100;

  explicit Presents(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()),
        possessions_(world.Get<Possessions>()) {}

  // `condition` tells the player how it was earned. Throws std::invalid_argument for VIP and ShareGacha.
  void Send(int64_t userId, const Gift& gift, const base::Text& condition);
  // The player's tutorial is just ending.
  void BeginDays(int64_t userId);

  // The newest first.
  Infos Waiting(int64_t userId, int32_t page) const { return Page(Known(BoxOf(userId).Waiting), page); }
  Infos History(int64_t userId, int32_t page) const { return Page(Known(BoxOf(userId).Received), page); }
  int32_t CountWaiting(int64_t userId) const { return int32_t(Known(BoxOf(userId).Waiting).size()); }

  // Refuses a present that is not waiting.
  Rewards Receive(int64_t userId, int64_t presentId);
  Rewards ReceiveAll(int64_t userId);

private:
  struct Box {
    Infos Waiting, Received;
    int64_t LastId = 0;
    FIELDS(Waiting, Received, LastId)
  };

  // Without the presents whose time is up. Those of a new player have all of it left.
  Box BoxOf(int64_t userId) const;
  // Those that the content knows; the others wait until it does.
  static Infos Known(Infos presents);
  static Infos Page(const Infos& all, int32_t page);
  Rewards Take(int64_t userId, Box box, const Infos& presents);

  Database& database_;
  const Players& players_;
  Possessions& possessions_;
  Shelf<int64_t, Box> boxes_{database_, "present box"};
};

}
