#pragma once

#include "server/Chat/Chat.h"

namespace server {

// Counts what waits for a player. Presents, missions and friends have no place on this server yet, so none of
// them ever waits.
void RegisterBadges(Services& services, const Chat& chat);

}
