#pragma once

#include "client/Net/HubOwner.h"
#include "core/Wire/HubClients.h"

namespace Vorn {

// The line that tells how the raids of the player's circles stand. Whoever set OnUpdateInfoDelgaty last hears
// of every change; in the game that is RaidManager, which keeps it for all screens.
class CircleRaidHubHandler : public HubOwnerOf<VORN::ICircleRaidHub> {
public:
  // Null before the first login.
  static inline std::unique_ptr<CircleRaidHubHandler> Instance;

  CircleRaidHubHandler();

  // Whoever connects joins next, and calls OnJoinFailed when that fails.
  engine::Routine<bool> Create();
  engine::Routine<bool> Rejoin() override;
  // Null until connected.
  std::shared_ptr<CircleRaidHubClient> CircleRaidHub() const { return Client(); }

  std::function<void(int64_t circleId, const VORN::Ref<VORN::CircleRaidInfo>& info)> OnUpdateInfoDelgaty;

protected:
  base::Text FailureText(const RpcStatus* status) const override;
};

}
