#include "server/Friends/Likes.h"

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
  int64_t today = JapaneseDay(base::Clock::UtcNow());
  bool isFirst = database_.Change([&] {
    if (given_.Find(pair) == today) return false;
    given_.Put(pair, today);
    deeds_.Report(userId, Deed::Like);
    return true;
  });
  if (!isFirst || relations_.IsHiddenBy(userId, likedId)) return;
  constexpr auto design = VORN::SystemMessageDesignType::LikeAppeal;
  if (relations_.MayWrite(userId, likedId)) return chat_.AnnounceTo(userId, likedId, text, design);
  for (auto& circle : circles_.JoinedBy(userId)) {
    if (circle.FindMember(likedId)) return chat_.Announce(circle.Info->Id, userId, text, design);
  }
}

}
