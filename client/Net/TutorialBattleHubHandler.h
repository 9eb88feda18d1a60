#pragma once

#include "client/Net/BattleHubSession.h"
#include "client/Net/HubOwner.h"
#include "core/Wire/HubClients.h"

namespace Vorn {

// The line to the room of a new player's first battle, in which the other members are scripted.
class TutorialBattleHubHandler : public HubOwnerOf<VORN::ITutorialBattleHub>, public BattleHubSession {
public:
  // Null before the first login.
  static inline std::unique_ptr<TutorialBattleHubHandler> Instance;

  TutorialBattleHubHandler();

  engine::Routine<bool> Create(int64_t selfId);
  engine::Routine<bool> Rejoin() override;
  // Null until connected.
  std::shared_ptr<TutorialBattleHubClient> TutorialBattleHub() const { return Client(); }

  bool IsRoomAllReady() const override { return true; }
};

}
