#pragma once

// A like on a profile is told in the room of the two if they write to each other, else in the first circle
// that they share. Only the first of a day is told, so that nobody floods a chat with them.

#include "server/Chat/Chat.h"
#include "server/Players/Deeds.h"

namespace server {

class Likes {
public:
  explicit Likes(World& world);

  void Send(int64_t userId, int64_t likedId);

private:
  Database& database_;
  const Players& players_;
  const Circles& circles_;
  const Relations& relations_;
  Deeds& deeds_;
  Chat& chat_;
  // The date of the last like, by "giver receiver".
  Shelf<base::Text, int64_t> given_{database_, "like"};
};

}
