/*
 * Counts a like for its giver's deeds and then announces it in a chat, each at most once per
 * Japanese day for the same giver and receiver. Send counts first and looks for a chat afterwards,
 * so a like that can't be told still counts.
 */
#include "server/Friends/Likes.h"

#include <algorithm>

#include "base/Clock.h"
#include "server/Players/JapaneseTime.h"
#include "server/Transport/Refusal.h"

namespace server {

Likes::Likes(World& world)
    : database_(world.Get<Database>()), players_(world.Get<Players>()), circles_(world.Get<Circles>()),
      relations_(world.Get<Relations>()), deeds_(world.Get<Deeds>()), chat_(world.Get<Chat>()) {}

void Likes::Send(int64_t userId, int64_t likedId) {
  if (userId == likedId) throw Refusal(InvalidArgument, "自分にはいいねできません。");
  auto text = fmt::format("{}が{}にいいねを送りました", players_.Get(userId).Info->Name,
                          players_.Get(likedId).Info->Name);
  base::Text pair = fmt::format("{} {}", userId, likedId);
  database_.Change([&] {
    if (IsFirstToday(given_, pair)) deeds_.Report(userId, Deed::Like);
  });
  if (relations_.IsHiddenBy(userId, likedId)) return;
  bool writes = relations_.MayWrite(userId, likedId);
  auto joined = circles_.JoinedBy(userId);
  auto shared = std::ranges::find_if(joined, [&](auto& circle) { return bool(circle.FindMember(likedId)); });
  // IsFirstToday stands last because it also notes the day. Asked before a chat is known, it would
  // use up the day's message without sending one.
  if ((!writes && shared == joined.end()) || !IsFirstToday(told_, pair)) return;
  constexpr auto design = VORN::SystemMessageDesignType::LikeAppeal;
  // Without writing rights, `shared` is a real circle here, as the line above has returned
  // otherwise.
  writes ? chat_.AnnounceTo(userId, likedId, text, design)
         : chat_.Announce(shared->Info->Id, userId, text, design);
}

bool Likes::IsFirstToday(Dates& dates, const base::Text& pair) {
  int64_t today = JapaneseDay(base::Clock::UtcNow());
  return database_.Change([&] {
    if (dates.Find(pair) == today) return false;
    dates.Put(pair, today);
    return true;
  });
}

}
