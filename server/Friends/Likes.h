#pragma once

// A like on a profile is told in the room of the two if they write to each other, else in the first circle
// that they share. A day's further ones neither count nor are told, so that nobody floods a chat with them.

#include "server/Chat/Chat.h"
#include "server/Players/Deeds.h"

namespace server {

class Likes {
public:
  explicit Likes(World& world);

  void Send(int64_t userId, int64_t likedId);

private:
  using Dates = Shelf<base::Text, int64_t>;

  // Notes the present day when it is.
  bool IsFirstToday(Dates& dates, const base::Text& pair);

  Database& database_;
  const Players& players_;
  const Circles& circles_;
  const Relations& relations_;
  Deeds& deeds_;
  Chat& chat_;
  // The date of the last like, and of the last one that was told, by "giver receiver". Two who share no chat
  // may come to share one later that day.
  Dates given_{database_, "like"}, told_{database_, "told like"};
};

}
