/*
 * Keeps RoomMembers and InviteMembers in step with what the server pushes about a raid room, and
 * calls TellRoom so that the change is shown. After a drop, Rejoin settles what unanswered calls
 * have left open: whether the player is still in a room, and which deck the room has. It goes by
 * InRoom, IsLeaving and IsDeckUnclear, which outlast the connection.
 */
#include "client/Net/MultiBattleHubHandler.h"

#include <algorithm>
#include <utility>

#include "client/Ui/Overlays/ToasterManager.h"
#include "core/State/LastUseDeck.h"

namespace Vorn {

using Pushes = VORN::IMultiBattleHubReceiver;

MultiBattleHubHandler::MultiBattleHubHandler() {
  auto& hub = *receiver_;
  Hear<Pushes>(hub);
  hub.On(Pushes::OnLeaveRoom, [this](auto&& member) { OnLeaveRoom(member); });
  hub.On(Pushes::OnKick, [this](auto&& member) { OnLeaveRoom(member); });
  hub.On(Pushes::OnBreakUp, [this](auto&&) { OnBreakUp(); });
  hub.On(Pushes::OnInviteUser, [this](auto&& members) { OnInviteUser(members); });
  hub.On(Pushes::OnCanceledInviteUser, [this](auto&& member) { OnCanceledInviteUser(member); });
  hub.On(Pushes::OnVoteKickUser, [this](auto&& member) { OnVoteKickUser(member); });
  hub.On(Pushes::OnCancelVoteKick, [this](auto&& member) { OnVoteKickUser(member); });
  hub.On(Pushes::OnChangeDeck, [this](auto&& member) { OnChangeDeck(member); });
  hub.On(Pushes::OnChangeExternalMatching, [this](auto&&) { OnChangeExternalMatching(); });
}

engine::Routine<bool> MultiBattleHubHandler::Create(int64_t selfId) {
  co_await engine::NextFrame();
  SelfId = selfId;
  co_return co_await Connect("通信に失敗しました", nullptr);
}

engine::Routine<bool> MultiBattleHubHandler::Rejoin() {
  if (IsLeaving) {
    // A failed call leaves IsLeaving set, so the next attempt asks to leave again instead of
    // reconnecting.
    if (!co_await Succeeds(Call(VORN::IMultiBattleHub::LeaveRoomAsync))) co_return false;
    // Unless another room was entered meanwhile.
    if (std::exchange(IsLeaving, false)) InRoom = false;
    co_return true;
  }
  if (!InRoom) co_return true;
  if (!co_await Succeeds(Call(VORN::IMultiBattleHub::ReconnectAsync))) co_return false;
  auto shown = IsDeckUnclear && RoomEventReceiver ? LastUseDeck() : nullptr;
  // A failed change keeps IsDeckUnclear for the next Rejoin but doesn't fail this one, since the
  // player is already back in the room.
  if (shown) IsDeckUnclear = !co_await Succeeds(Call(VORN::IMultiBattleHub::ChangeDeckAsync, shown->Id));
  co_return true;
}

bool MultiBattleHubHandler::IsRoomAllReady() const {
  // Also true while RoomMembers is empty.
  return std::ranges::all_of(RoomMembers, [](auto& member) { return member.second->IsRoomReady; });
}

void MultiBattleHubHandler::OnLeaveRoom(const VORN::Ref<VORN::RoomMember>& member) {
  if (RoomMembers.Remove(member->UserId)) TellRoom();
}

void MultiBattleHubHandler::OnBreakUp() {
  if (RoomEventReceiver) RoomEventReceiver->BreakUp();
}

void MultiBattleHubHandler::OnInviteUser(const VORN::List<VORN::Ref<VORN::InvitedMember>>& members) {
  bool isNew = false;
  // `|=` runs Add for every member; `||` would skip the rest after the first new one.
  for (auto& member : members) isNew |= InviteMembers.Add(member->UserId, member);
  if (isNew) TellRoom();
}

void MultiBattleHubHandler::OnCanceledInviteUser(const VORN::Ref<VORN::InvitedMember>& member) {
  if (InviteMembers.Remove(member->UserId)) TellRoom();
}

// Serves a vote and its withdrawal alike, since the pushed record carries the new state. Only that
// flag is copied.
void MultiBattleHubHandler::OnVoteKickUser(const VORN::Ref<VORN::RoomMember>& member) {
  auto* known = RoomMembers.Find(member->UserId);
  if (!known) return;
  (*known)->IsKickVoted = member->IsKickVoted;
  TellRoom();
}

void MultiBattleHubHandler::OnChangeDeck(const VORN::Ref<VORN::RoomMember>& member) {
  // Replaces the whole record, unlike a vote; an unknown member isn't added.
  if (auto* known = RoomMembers.Find(member->UserId)) *known = member;
  TellRoom();
}

void MultiBattleHubHandler::OnChangeExternalMatching() {
  auto& toast = ToasterItem::Create();
  toast.SetText("ルームマスターにより外部に救援信号が出されました。");
  ToasterManager::Instance()->AddToaster(toast, false);
}

}
