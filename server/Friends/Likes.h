#pragma once

// A like on a profile is told in the circles that the two share, and in their own room if they write to each
// other. Only the first of a day is told, so that nobody floods a chat with them.

#include "server/Chat/Chat.h"
#include "server/Players/Deeds.h"

namespace server {

class Likes {
public:
  explicit Likes(World& world);

  void Send(int64_t userId, int64_t likedId) const;

private:
  Database& database_;
  const Players& players_;
  const Circles& circles_;
  const Relations& relations_;
  const Deeds& deeds_;
  Chat& chat_;
  // The date of the last like, by "giver receiver".
  Shelf<base::Text, base::Text> given_{database_, "like"};
};

}
