#include "server/Raids/RaidWatch.h"

namespace server {

using namespace VORN;

void RaidWatch::Enter(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  peers_.insert(peer.shared_from_this());
  // A player who was cut off may have missed something.
  for (auto& circle : circles_.JoinedBy(peer.UserId())) {
    auto id = circle.Info->Id;
    peer.Push(ICircleRaidHubReceiver::OnUpdateInfo, id, Ref<CircleRaidInfo>(raids_.InfoOf(id)));
  }
}

void RaidWatch::Leave(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  peers_.erase(peer.shared_from_this());
}

void RaidWatch::Tell(int64_t circleId) {
  std::lock_guard lock(mutex_);
  // A battle goes on when its circle is dissolved.
  auto circle = circles_.Find(circleId);
  if (!circle) return;
  Ref<CircleRaidInfo> info = raids_.InfoOf(circleId);
  for (auto& peer : peers_) {
    if (circle->FindMember(peer->UserId())) peer->Push(ICircleRaidHubReceiver::OnUpdateInfo, circleId, info);
  }
}

void RegisterRaids(Hubs& hubs, RaidWatch& watch, const Raids& raids, const Circles& circles) {
  auto& hub = hubs.Add<ICircleRaidHub>();
  hub.left = [&](HubPeer& peer) { watch.Leave(peer); };
  hub.On(ICircleRaidHub::JoinAsync, [&](HubPeer& peer) { watch.Enter(peer); });
  hub.On(ICircleRaidHub::LeaveAsync, hub.left);
  hub.On(ICircleRaidHub::JoinByCircleIdAsync, [&](HubPeer& peer, int64_t circleId) {
    circles.GetAsMember(circleId, peer.UserId());
    watch.Enter(peer);
  });
  hub.On(ICircleRaidHub::GetRaidInfoAsync, [&](HubPeer& peer, int64_t circleId) {
    circles.GetAsMember(circleId, peer.UserId());
    return raids.InfoOf(circleId);
  });
}

}
