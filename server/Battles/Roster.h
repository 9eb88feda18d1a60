#pragma once

// How players appear in a room: as their profiles and decks are kept here, never as a device describes them.

#include "core/Shared/Hubs/RoomInfo.h"
#include "server/Possessions/Possessions.h"

namespace server {

class Roster {
public:
  Roster(const Players& players, const Possessions& possessions)
      : players_(players), possessions_(possessions) {}

  // Refuses a deck that is somebody else's, or empty.
  VORN::RoomMember Member(int64_t userId, int64_t deckId) const;
  // With the first deck. Refuses whoever is not in the tutorial.
  VORN::RoomMember Pupil(int64_t userId) const;
  // Refuses an inhabitant.
  VORN::InvitedMember Guest(int64_t userId) const;

private:
  const Players& players_;
  const Possessions& possessions_;
};

}
