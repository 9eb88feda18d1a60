#pragma once

#include "client/Net/BattleHubSession.h"
#include "client/Net/HubOwner.h"
#include "core/Wire/HubClients.h"

namespace Vorn {

// The line to the rooms in which circles fight their raids. Screens make the calls themselves, over
// MultiBattleHub.
class MultiBattleHubHandler : public HubOwnerOf<VORN::IMultiBattleHub>, public BattleHubSession {
public:
  // Null before the first login.
  static inline std::unique_ptr<MultiBattleHubHandler> Instance;

  MultiBattleHubHandler();

  engine::Routine<bool> Create(int64_t selfId);
  // Back into the room, if the player is in one, or out of it, if that is what they want.
  engine::Routine<bool> Rejoin() override;
  // Null until connected.
  std::shared_ptr<MultiBattleHubClient> MultiBattleHub() const { return Client(); }

  // Set by whoever enters a room or leaves it.
  bool InRoom = false;
  // The player wants to be in no room, but may be in one: a call that enters or leaves has had no answer.
  bool IsLeaving = false;
  // The room may have another deck than the lobby shows: a call that changes it has had no answer.
  bool IsDeckUnclear = false;
  bool IsRoomAllReady() const override;

  void OnLeaveRoom(const VORN::Ref<VORN::RoomMember>& member);
  void OnBreakUp();
  void OnInviteUser(const VORN::List<VORN::Ref<VORN::InvitedMember>>& members);
  void OnCanceledInviteUser(const VORN::Ref<VORN::InvitedMember>& member);
  // Also when the vote is taken back.
  void OnVoteKickUser(const VORN::Ref<VORN::RoomMember>& member);
  void OnChangeDeck(const VORN::Ref<VORN::RoomMember>& member);
  void OnChangeExternalMatching();
};

}
