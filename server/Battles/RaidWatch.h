#pragma once

// Who wants to hear how the raids of their circles go on.

#include <mutex>
#include <set>

#include "server/Battles/Raids.h"
#include "server/Circles/Circles.h"
#include "server/Transport/Hubs.h"

namespace server {

class RaidWatch {
public:
  RaidWatch(const Raids& raids, const Circles& circles) : raids_(raids), circles_(circles) {}

  void Enter(HubPeer& peer) {
    std::lock_guard lock(mutex_);
    peers_.insert(peer.shared_from_this());
  }
  void Leave(HubPeer& peer) {
    std::lock_guard lock(mutex_);
    peers_.erase(peer.shared_from_this());
  }
  // The raid of that circle has gone on.
  void Tell(int64_t circleId) {
    VORN::Ref<VORN::CircleRaidInfo> info = raids_.InfoOf(circleId);
    auto circle = circles_.Get(circleId);
    std::lock_guard lock(mutex_);
    for (auto& peer : peers_) {
      if (circle.FindMember(peer->caller.userId))
        peer->Push(VORN::ICircleRaidHubReceiver::OnUpdateInfo, circleId, info);
    }
  }

private:
  const Raids& raids_;
  const Circles& circles_;
  std::mutex mutex_;
  std::set<std::shared_ptr<HubPeer>> peers_;
};

}
