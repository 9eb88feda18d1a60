#include "core/Shared/Hubs/TutorialBattleHub.h"
#include "server/Battles/BattleRooms.h"

namespace server {

using namespace VORN;

namespace {

// What both battle hubs call by the same names.
template <class Contract> void RegisterBattle(Hub& hub, BattleRooms& rooms) {
  hub.left = [&](HubPeer& peer) { rooms.Lose(peer); };
  hub.On(Contract::ReconnectAsync, [&](HubPeer& peer) { rooms.Return(peer); });
  hub.On(Contract::LeaveRoomAsync, [&](HubPeer& peer) { rooms.Leave(peer); });
  hub.On(Contract::RoomReadyAsync,
         [&](HubPeer& peer) { rooms.LobbyOf(peer)->SetReady(peer.UserId(), true); });
  hub.On(Contract::SendMissionAsync, [&](HubPeer& peer) { rooms.LobbyOf(peer)->Sortie(peer.UserId()); });
  hub.On(Contract::SendStampAsync, [&](HubPeer& peer, int64_t stampId) { rooms.Stamp(peer, stampId); });
  hub.On(Contract::ToBattleAsync, [&](HubPeer& peer) { return rooms.ToBattle(peer); });
  hub.On(Contract::BattleReadyAsync, [&](HubPeer& peer) { rooms.RoomOf(peer)->BattleReady(peer.UserId()); });
  hub.OnUrgent(Contract::SendCommandAsync,
               [&](HubPeer& peer, const Fight::Command& command) { rooms.Send(peer, command); });
  hub.OnUrgent(Contract::HarmonizeAsync,
               [&](HubPeer& peer) { return rooms.RoomOf(peer)->Harmonize(peer.UserId()); });
}

void RegisterWaysIn(Hub& hub, BattleRooms& rooms) {
  using Multi = IMultiBattleHub;
  hub.On(Multi::GetRoomListInfoAsync,
         [&](HubPeer& peer, int64_t circleId) { return rooms.List(peer.UserId(), circleId); });
  hub.On(Multi::GetRoomInfoAsync,
         [&](HubPeer& peer, const Text& roomId) { return rooms.Get(peer.UserId(), roomId); });
  hub.On(Multi::GetBattleListAsync, [&](HubPeer& peer, int64_t circleId) {
    return BattleGroupInfo{rooms.BattlesFor(peer.UserId(), circleId)};
  });
  hub.On(Multi::CreateRoomAndJoinAsync,
         [&](HubPeer& peer, int64_t circleId, const Ref<BattleInfo>& battle, int64_t deckId) {
           return rooms.Create(peer, circleId, battle ? *battle : BattleInfo(), deckId);
         });
  hub.On(Multi::CreateAndJoinDebugRoom, [&](HubPeer& peer) { rooms.CreateDebugRoom(peer); });
  hub.On(Multi::JoinRoomAsync,
         [&](HubPeer& peer, const Text& roomId, int64_t deckId) { return rooms.Join(peer, roomId, deckId); });
  hub.On(Multi::JoinExternalRoomAsync, [&](HubPeer& peer, int64_t circleId, int64_t deckId) {
    return rooms.JoinOpen(peer, circleId, deckId);
  });
}

void RegisterLobby(Hub& hub, BattleRooms& rooms) {
  using Multi = IMultiBattleHub;
  // A call about another player, which is answered with the room as it is then.
  auto about = [&rooms](auto operation, auto... arguments) {
    return [&rooms, operation, arguments...](HubPeer& peer, int64_t target) {
      auto room = rooms.LobbyOf(peer);
      std::invoke(operation, *room, peer.UserId(), target, arguments...);
      rooms.TellCircle(*room);
      return room->Info();
    };
  };
  hub.On(Multi::InviteAsync,
         [&](HubPeer& peer, const List<int64_t>& targets) { return rooms.Invite(peer, targets); });
  hub.On(Multi::CancelInviteAsync, about(&BattleRoom::CancelInvite));
  hub.On(Multi::KickAsync, about(&BattleRoom::Kick));
  hub.On(Multi::KickVoteAsync, about(&BattleRoom::VoteKick, true));
  hub.On(Multi::CancelKickVoteAsync, about(&BattleRoom::VoteKick, false));
  hub.On(Multi::CancelRoomReadyAsync,
         [&](HubPeer& peer) { rooms.LobbyOf(peer)->SetReady(peer.UserId(), false); });
  hub.On(Multi::ChangeDeckAsync, [&](HubPeer& peer, int64_t deckId) { rooms.ChangeDeck(peer, deckId); });
  hub.On(Multi::OpenExternalMatchingAsync,
         [&](HubPeer& peer) { rooms.LobbyOf(peer)->OpenToOthers(peer.UserId()); });
  hub.On(Multi::RequestCircleForHelpAsync, [&](HubPeer& peer) { rooms.CallForHelp(peer); });
}

}

void RegisterBattles(Hubs& hubs, BattleRooms& rooms) {
  auto& raid = hubs.Add<IMultiBattleHub>();
  RegisterWaysIn(raid, rooms);
  RegisterLobby(raid, rooms);
  RegisterBattle<IMultiBattleHub>(raid, rooms);
  raid.On(IMultiBattleHub::BattleEndAsync,
          [&](HubPeer& peer, const Ref<UserSimulationData>& data) { rooms.End(peer, data); });

  auto& lesson = hubs.Add<ITutorialBattleHub>();
  RegisterBattle<ITutorialBattleHub>(lesson, rooms);
  lesson.On(ITutorialBattleHub::CreateRoomAndJoinAsync,
            [&](HubPeer& peer) { return rooms.CreateLesson(peer); });
  // The device also names the step of the tutorial that this completes; here it is known.
  lesson.On(ITutorialBattleHub::BattleEndAsync,
            [&](HubPeer& peer, const Ref<UserSimulationData>& data, int32_t) { rooms.End(peer, data); });
}

}
