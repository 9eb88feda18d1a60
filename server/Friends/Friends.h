#pragma once

// Who is whose friend. A request waits at the player who was asked; when two have asked each other, they are
// friends at once.

#include "core/Shared/Services/FriendService.h"
#include "server/Players/Deeds.h"
#include "server/Players/Players.h"
#include "server/World.h"

namespace server {

class Friends {
public:
  explicit Friends(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()), deeds_(world.Get<Deeds>()) {}

  // A repeated request, and one to a friend, change nothing.
  void Request(int64_t userId, int64_t otherId);
  // Both refuse when no request of that player waits.
  void Approve(int64_t userId, int64_t askerId);
  void Reject(int64_t userId, int64_t askerId);
  void Break(int64_t userId, int64_t friendId);

  VORN::List<VORN::Ref<VORN::FriendInfo>> FriendsOf(int64_t userId) const {
    return Describe(Get(userId).FriendIds);
  }
  VORN::List<VORN::Ref<VORN::FriendInfo>> RequestsTo(int64_t userId) const {
    return Describe(Get(userId).AskerIds);
  }
  int32_t CountRequests(int64_t userId) const { return int32_t(Get(userId).AskerIds.size()); }

private:
  struct Ties {
    VORN::List<int64_t> FriendIds, AskerIds;
    FIELDS(FriendIds, AskerIds)
  };

  Ties Get(int64_t userId) const { return ties_.Find(userId).value_or(Ties{}); }
  VORN::List<VORN::Ref<VORN::FriendInfo>> Describe(const VORN::List<int64_t>& userIds) const;

  Database& database_;
  const Players& players_;
  Deeds& deeds_;
  Shelf<int64_t, Ties> ties_{database_, "friends"};
};

}
