#pragma once

#include "engine/Core/Routine.h"

namespace Vorn {

// The last thing that a login opens: the line over which the player chats.
class ChatAccess {
public:
  // The owner of the hub outlives a session, its watcher doesn't: without one the chat is dead.
  static bool IsNeeded();
  // For the player of the cached header. False when the hub can't be reached; the player has read that and
  // closed the dialog by then. A join that the hub refuses is told too; the game goes on, and the next chat
  // that opens joins.
  static engine::Routine<bool> Connect();
};

}
