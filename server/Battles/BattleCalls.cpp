#include "core/Shared/Hubs/TutorialBattleHub.h"
#include "server/Battles/BattleRooms.h"

namespace server {

using namespace VORN;

namespace {

// What both battle hubs call by the same names.
template <class Contract> void RegisterBattle(Hub& hub, BattleRooms& rooms) {
  hub.left = [&](HubPeer& peer) { rooms.Lose(peer); };
  hub.On(Contract::ReconnectAsync, [&](HubPeer& peer) { rooms.Return(peer); });
  hub.On(Contract::LeaveRoomAsync, [&](HubPeer& peer) { rooms.Leave(peer.caller.userId); });
  hub.On(Contract::RoomReadyAsync, [&](HubPeer& peer) { rooms.SetReady(peer.caller.userId, true); });
  hub.On(Contract::SendMissionAsync, [&](HubPeer& peer) { rooms.Sortie(peer.caller.userId); });
  hub.On(Contract::SendStampAsync,
         [&](HubPeer& peer, int64_t stampId) { rooms.Stamp(peer.caller.userId, stampId); });
  hub.On(Contract::ToBattleAsync, [&](HubPeer& peer) { return rooms.ToBattle(peer.caller.userId); });
  hub.On(Contract::BattleReadyAsync, [&](HubPeer& peer) { rooms.BattleReady(peer.caller.userId); });
  hub.On(Contract::SendCommandAsync, [&](HubPeer& peer, const Ref<BattleCommandBase>& command) {
    rooms.Send(peer.caller.userId, command);
  });
  hub.On(Contract::HarmonizeAsync,
         [&](HubPeer& peer) -> Ref<ProgressData> { return rooms.Harmonize(peer.caller.userId); });
}

}

void RegisterBattles(Hubs& hubs, BattleRooms& rooms) {
  using Multi = IMultiBattleHub;
  auto& hub = hubs.Add<Multi>();
  RegisterBattle<Multi>(hub, rooms);
  hub.On(Multi::GetRoomListInfoAsync, [&](HubPeer& peer, int64_t circleId) -> Ref<RoomListInfo> {
    return rooms.List(peer.caller.userId, circleId);
  });
  hub.On(Multi::GetRoomInfoAsync, [&](HubPeer&, const Text& roomId) { return rooms.Get(roomId); });
  hub.On(Multi::GetBattleListAsync, [&](HubPeer& peer, int64_t circleId) -> Ref<BattleGroupInfo> {
    return BattleGroupInfo{rooms.BattlesFor(peer.caller.userId, circleId)};
  });
  hub.On(Multi::CreateRoomAndJoinAsync,
         [&](HubPeer& peer, int64_t circleId, const Ref<BattleInfo>& battle, int64_t deckId) {
           return rooms.Create(peer, circleId, battle ? *battle : BattleInfo(), deckId);
         });
  hub.On(Multi::JoinRoomAsync,
         [&](HubPeer& peer, const Text& roomId, int64_t deckId) { return rooms.Join(peer, roomId, deckId); });
  hub.On(Multi::JoinExternalRoomAsync, [&](HubPeer& peer, int64_t circleId, int64_t deckId) {
    return rooms.JoinOpen(peer, circleId, deckId);
  });

  hub.On(Multi::InviteAsync, [&](HubPeer& peer, const List<int64_t>& targets) {
    return rooms.Invite(peer.caller.userId, targets);
  });
  hub.On(Multi::CancelInviteAsync,
         [&](HubPeer& peer, int64_t target) { return rooms.CancelInvite(peer.caller.userId, target); });
  hub.On(Multi::KickAsync,
         [&](HubPeer& peer, int64_t target) { return rooms.Kick(peer.caller.userId, target); });
  hub.On(Multi::KickVoteAsync,
         [&](HubPeer& peer, int64_t target) { return rooms.VoteKick(peer.caller.userId, target, true); });
  hub.On(Multi::CancelKickVoteAsync,
         [&](HubPeer& peer, int64_t target) { return rooms.VoteKick(peer.caller.userId, target, false); });
  hub.On(Multi::CancelRoomReadyAsync, [&](HubPeer& peer) { rooms.SetReady(peer.caller.userId, false); });
  hub.On(Multi::ChangeDeckAsync,
         [&](HubPeer& peer, int64_t deckId) { rooms.ChangeDeck(peer.caller.userId, deckId); });
  hub.On(Multi::OpenExternalMatchingAsync, [&](HubPeer& peer) { rooms.OpenToOthers(peer.caller.userId); });
  hub.On(Multi::RequestCircleForHelpAsync, [&](HubPeer& peer) { rooms.CallForHelp(peer.caller.userId); });
  hub.On(Multi::BattleEndAsync,
         [&](HubPeer& peer, const Ref<UserSimulationData>& data) { rooms.End(peer, data); });

  using Lesson = ITutorialBattleHub;
  auto& lesson = hubs.Add<Lesson>();
  RegisterBattle<Lesson>(lesson, rooms);
  lesson.On(Lesson::CreateRoomAndJoinAsync, [&](HubPeer& peer) { return rooms.CreateLesson(peer); });
  // The device also names the step of the tutorial that this completes; here it is known.
  lesson.On(Lesson::BattleEndAsync,
            [&](HubPeer& peer, const Ref<UserSimulationData>& data, int32_t) { rooms.End(peer, data); });
}

void RegisterRaids(Hubs& hubs, RaidWatch& watch, const Raids& raids, const Circles& circles) {
  auto& hub = hubs.Add<ICircleRaidHub>();
  auto join = [&](HubPeer& peer) { watch.Enter(peer); };
  auto leave = [&](HubPeer& peer) { watch.Leave(peer); };
  hub.left = leave;
  hub.On(ICircleRaidHub::JoinAsync, join);
  hub.On(ICircleRaidHub::LeaveAsync, leave);
  hub.On(ICircleRaidHub::JoinByCircleIdAsync, [&, join](HubPeer& peer, int64_t circleId) {
    circles.GetAsMember(circleId, peer.caller.userId);
    join(peer);
  });
  hub.On(ICircleRaidHub::GetRaidInfoAsync, [&](HubPeer& peer, int64_t circleId) -> Ref<CircleRaidInfo> {
    circles.GetAsMember(circleId, peer.caller.userId);
    return raids.InfoOf(circleId);
  });
}

}
