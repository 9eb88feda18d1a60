#pragma once

// A player who taps, drags, holds and types at random, and prefers the controls that it has pressed least.
//
//   monkey SEED ACTIONS [trouble]   begins, beside the following lines; with "trouble" the server
//                                   sometimes refuses a call, loses one or its reply, is late or goes away,
//                                   the game lies in the background, or the next day comes
//   wait monkey                     until it has done all its actions
//   expect balances                 the header shows what the server holds
//   expect holdings                 so do header and caches: balances, cards, items and skins
//
// It ends the play, with its seed and last actions, on whatever fails a line, on a screen where nothing takes
// a tap for a minute, on a place from which no way leads home after trouble, and on wrong holdings after a
// return to home and when the player is told of a failed call.
// At the end the log says which scenes, overlay screens and dialogs it has never opened.

#include "engine/Drive/Drive.h"

namespace Vorn {

void AddMonkeyCommands(engine::Drive& drive);

}
