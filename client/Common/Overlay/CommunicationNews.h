#pragma once

// What waits for the player in the communication overlay, from the counters in UserData. Whoever marks it
// with "!" asks once a frame, so nobody has to be told when a counter has changed.

#include "core/Shared/Services/DirectMessageSettingService.h"
#include "core/Shared/Services/ReadTimes.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class CommunicationNews {
public:
  static bool InCircles();
  static bool InDirectMessages();
  static bool OfFriends();
  static bool Any() { return InCircles() || InDirectMessages() || OfFriends(); }

  // Lets the server count anew. What it couldn't count keeps its old counter.
  // `isAskedFor`: the player waits for it, and is told of a failure.
  static engine::Routine<> Count(bool isAskedFor = false);
  // When the player last read what each accepted partner wrote.
  static VORN::ReadTimes
  PartnersReadTimes(const VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>& relations);
};

}
