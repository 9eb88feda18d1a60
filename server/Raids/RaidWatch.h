#pragma once

// Who wants to hear how the raids of their circles go on.

#include <set>

#include "server/Circles/Circles.h"
#include "server/Raids/Raids.h"
#include "server/State/OuterMutex.h"
#include "server/Transport/Hubs.h"
#include "server/World.h"

namespace server {

class RaidWatch {
public:
  explicit RaidWatch(World& world) : raids_(world.Get<Raids>()), circles_(world.Get<Circles>()) {}

  void Enter(HubPeer& peer);
  void Leave(HubPeer& peer);
  // The raid of that circle has gone on, or its rooms have changed.
  void Tell(int64_t circleId);

private:
  const Raids& raids_;
  const Circles& circles_;
  // Locked before the raid is read, so that members get its states in the right order.
  OuterMutex mutex_;
  std::set<std::shared_ptr<HubPeer>> peers_;
};

void RegisterRaids(Hubs& hubs, RaidWatch& watch, const Raids& raids, const Circles& circles);

}
