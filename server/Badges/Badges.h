#pragma once

#include "server/Battles/Raids.h"
#include "server/Chat/Chat.h"

namespace server {

// Counts what waits for a player: messages, requests to write, rewards for their part in a raid. Presents,
// missions, friends, gachas, the shop and applications to circles have no place on this server yet, so
// nothing of theirs ever waits.
void RegisterBadges(Services& services, const Chat& chat, const Circles& circles, const Raids& raids);

}
