/*
 * Connects the friend and like services to Friends and Likes, and adds the number of waiting
 * requests to the badges. Friend calls name the other player by code, which Accounts turns into a
 * user id first; a like carries the user id itself. The handlers run later and keep references to
 * the world's objects.
 */
#include "core/Shared/Services/UserService.h"
#include "server/Accounts/Accounts.h"
#include "server/Badges/Badges.h"
#include "server/Friends/Friends.h"
#include "server/Friends/Likes.h"

namespace server {

using namespace VORN;

void RegisterFriends(World& world) {
  auto& services = world.Get<Services>();
  auto& friends = world.Get<Friends>();
  auto& accounts = world.Get<Accounts>();
  auto& players = world.Get<Players>();
  auto& relations = world.Get<Relations>();
  auto& likes = world.Get<Likes>();

  services.On(IFriendService::GetFriendListAsync,
              [&](const Caller& caller) { return friends.FriendsOf(caller.userId); });
  services.On(IFriendService::GetFriendRequestListAsync,
              [&](const Caller& caller) { return friends.RequestsTo(caller.userId); });
  services.On(IFriendService::GetFriendDetailAsync,
              [&](const Caller&, uint64_t code) { return players.Get(accounts.UserOfCode(code)).Info; });
  auto change = [&](auto& method, void (Friends::*act)(int64_t, int64_t)) {
    // `act` is captured by value, because it is a parameter of `change` and is gone when the
    // handler runs.
    services.On(method, [&, act](const Caller& caller, uint64_t code) -> Ref<FriendOperationResultInfo> {
      // They would never answer.
      if (IsInhabitant(code)) throw Refusal(FailedPrecondition, "この隊長は、フレンドを募集していません。");
      (friends.*act)(caller.userId, accounts.UserOfCode(code));
      // Asked after the act, so the answer isn't taken from the state before it.
      return FriendOperationResultInfo{relations.Of(caller.userId)};
    });
  };
  change(IFriendService::SendRequestAsync, &Friends::Request);
  change(IFriendService::ApproveRequestAsync, &Friends::Approve);
  change(IFriendService::RejectRequestAsync, &Friends::Reject);
  change(IFriendService::BreakFriendAsync, &Friends::Break);
  services.On(IUserService::SendLikeAsync,
              [&](const Caller& caller, int64_t userId) { likes.Send(caller.userId, userId); });
  world.Get<Badges>().Add([&](int64_t userId, BadgeInfo& badges) {
    badges.NewFriendRequestCount = friends.CountRequests(userId);
  });
}

}
