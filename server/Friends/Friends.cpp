/*
 * Stores a friendship twice, once in the record of each player, and a waiting request once, in the
 * record of the player who was asked. Request writes to the other's record, Approve takes the
 * request out through Reject and then adds both halves, and Break removes both. Each change runs
 * inside database_.Change, also where one method calls another.
 */
#include "server/Friends/Friends.h"

#include <algorithm>

#include "server/Players/JapaneseTime.h"
#include "server/Transport/Refusal.h"

namespace server {

using namespace VORN;

namespace {

constexpr size_t MaxFriends = 100, MaxRequests = 100;

bool Holds(const List<int64_t>& ids, int64_t id) { return std::ranges::find(ids, id) != ids.end(); }

}

void Friends::Request(int64_t userId, int64_t otherId) {
  if (userId == otherId) throw Refusal(InvalidArgument, "自分にはフレンド申請できません。");
  database_.Change([&] {
    // The other has asked already, so this request counts as the answer, and Approve finds the
    // waiting request that it needs.
    if (Holds(Get(userId).AskerIds, otherId)) return Approve(userId, otherId);
    auto other = Get(otherId);
    if (Holds(other.FriendIds, userId) || Holds(other.AskerIds, userId)) return;
    // This stands after the check for repeats, so asking again at a full list stays a quiet no-op.
    // With 100 waiting, the next new asker is refused.
    if (other.AskerIds.size() >= MaxRequests)
      throw Refusal(ResourceExhausted, "相手のフレンド申請がいっぱいです。");
    other.AskerIds.push_back(userId);
    ties_.Put(otherId, other);
  });
}

void Friends::Approve(int64_t userId, int64_t askerId) {
  database_.Change([&] {
    // Takes the request away, or refuses.
    Reject(userId, askerId);
    for (auto [id, friendId] : {std::pair(userId, askerId), std::pair(askerId, userId)}) {
      // Read after Reject has saved its change. A copy from before it would put the request back.
      auto ties = Get(id);
      if (ties.FriendIds.size() >= MaxFriends)
        throw Refusal(ResourceExhausted, id == userId ? "フレンドの人数が上限に達しています。"
                                                      : "相手のフレンドの人数が上限に達しています。");
      ties.FriendIds.push_back(friendId);
      ties_.Put(id, ties);
      deeds_.Report(id, Deed::MakeFriend);
    }
  });
}

void Friends::Reject(int64_t userId, int64_t askerId) {
  database_.Change([&] {
    auto ties = Get(userId);
    // std::erase returns how many it removed; zero means that nobody asked, and this also stops
    // Approve.
    if (!std::erase(ties.AskerIds, askerId)) throw Refusal(NotFound, "フレンド申請が見つかりません。");
    ties_.Put(userId, ties);
  });
}

void Friends::Break(int64_t userId, int64_t friendId) {
  database_.Change([&] {
    for (auto [id, otherId] : {std::pair(userId, friendId), std::pair(friendId, userId)}) {
      auto ties = Get(id);
      // Saved only when something was removed, so breaking with a stranger changes nothing and
      // raises no error.
      if (std::erase(ties.FriendIds, otherId)) ties_.Put(id, ties);
    }
  });
}

List<Ref<FriendInfo>> Friends::Describe(const List<int64_t>& userIds) const {
  auto infos = List<Ref<FriendInfo>>::Empty();
  for (int64_t id : userIds) {
    auto player = players_.Get(id);
    auto& user = player.Info;
    FriendInfo info{.UserCode = user->Code,
                    .IconId = user->ProfileIconId,
                    .HonorId = user->HonorId,
                    .UserName = user->Name,
                    .Comment = user->Introduction,
                    .FrameId = user->ProfileIconFrameId,
                    .UserKind = user->UserKind};
    if (player.LastLoginAt) info.LastLoginTime = InJapan(*player.LastLoginAt);
    infos.push_back(std::move(info));
  }
  return infos;
}

}
