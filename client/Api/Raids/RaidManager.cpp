/*
 * Connects the hubs that a raid needs, one after another, and keeps the state that the raid
 * screens share. Each connect hands ReconnectHubManager a routine that leaves a connected hub
 * alone, otherwise creates the connection, and starts its monitoring only once that has succeeded.
 * The routines and IsConnected use the handlers' instances unchecked, so CreateHubOwners has to
 * run first. The room's members live in the session of BattleHubHandlerConverter, not here.
 */
#include "client/Api/Raids/RaidManager.h"

#include <algorithm>

#include "base/ParseNumber.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Net/HoldingsFetch.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/State/Account.h"
#include "core/Wire/ServerClock.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

static constexpr const char* FailureText = "通信に失敗しました。";

namespace {

// An existing owner is kept, so a repeated call does not throw away a live connection.
template <class Owner> void CreateOwner() {
  if (!Owner::Instance) Owner::Instance = std::make_unique<Owner>();
}

engine::Routine<> JoinRaidHub() {
  co_await engine::NextFrame();
  auto& hub = *CircleRaidHubHandler::Instance;
  if (hub.IsConnected()) co_return;
  // Set before the connection is created, so that the first push already finds its receiver.
  hub.OnUpdateInfoDelgaty = RaidManager::OnUpdateInfo;
  if (!co_await hub.Create()) co_return WebApi::OpenDialog(FailureText);
  // An open connection is not enough for this hub: JoinAsync must succeed too. If it fails, the
  // handler is told before the dialog opens, and no monitoring starts.
  auto joined = co_await WebApi::CallHub(hub.Call(VORN::ICircleRaidHub::JoinAsync));
  if (joined.IsSuccess) co_return ReconnectHubManager::Instance().MonitorCircleRaidHub();
  hub.OnJoinFailed();
  WebApi::OpenDialog(FailureText);
}

engine::Routine<> JoinMultiBattleHub() {
  co_await engine::NextFrame();
  auto& hub = *MultiBattleHubHandler::Instance;
  if (hub.IsConnected()) co_return;
  if (!co_await hub.Create(RaidManager::SelfId())) co_return WebApi::OpenDialog(FailureText);
  ReconnectHubManager::Instance().MonitorMultiBattleHub();
}

engine::Routine<> JoinTutorialBattleHub() {
  co_await engine::NextFrame();
  auto& hub = *TutorialBattleHubHandler::Instance;
  if (hub.IsConnected()) co_return;
  // Here a failure goes to the tutorial instead of opening the usual dialog.
  if (!co_await hub.Create(RaidManager::SelfId())) co_return TutorialManager::Instance()->TutorialApiFailed();
  ReconnectHubManager::Instance().MonitorTutorialBattleHub();
}

}

void RaidManager::CreateHubOwners() {
  CreateOwner<MultiBattleHubHandler>();
  CreateOwner<CircleRaidHubHandler>();
  CreateOwner<TutorialBattleHubHandler>();
}

engine::Routine<> RaidManager::TransitCircleRaid(std::function<void()> callback) {
  co_await ConnectRaidHub();
  co_await ConnectMultiBattleHub();
  if (BattleHubHandlerConverter::IsTuto()) co_await ConnectTutorialBattleHub();
  if (callback) callback();
}

engine::Routine<> RaidManager::ConnectRaidHub() {
  co_await ReconnectHubManager::Instance().Connect(ReconnectHubManager::CircleRaid, JoinRaidHub);
}
engine::Routine<> RaidManager::ConnectMultiBattleHub() {
  co_await ReconnectHubManager::Instance().Connect(ReconnectHubManager::MultiBattle, JoinMultiBattleHub);
}
engine::Routine<> RaidManager::ConnectTutorialBattleHub() {
  co_await ReconnectHubManager::Instance().Connect(ReconnectHubManager::TutorialBattle,
                                                   JoinTutorialBattleHub);
}

bool RaidManager::AwaitsResult() {
  constexpr auto LongestBattle = base::TimeSpan::FromMinutes(30);
  // The later bound wins. With a result seen at 12:00, stamina used at 12:05 is awaited at 12:10,
  // since the bound is still 12:00; at 12:40 the bound is 12:10, and the battle no longer counts.
  auto since = std::max(ResultSeenAt, ServerClock::Now().ToUtc() - LongestBattle);
  return Account::headerInfo &&
         std::ranges::any_of(Account::headerInfo->CircleStaminaInfoList, [&](auto& circle) {
           return circle->LastUseStaminaAt && circle->LastUseStaminaAt->ToUtc() > since;
         });
}

void RaidManager::OnUpdateInfo(int64_t circleId, const VORN::Ref<VORN::CircleRaidInfo>& info) {
  // The result screen counts on from what the player had before the battle, and fetches the rest itself.
  auto& scene = engine::Scenes::Current();
  bool isFighting = scene == "Battle" || scene == "BattleResult";
  // Stands before the circle check on purpose of its effect: a push about another circle's raid
  // also fetches the goods while a result is awaited.
  if (AwaitsResult() && !isFighting) HoldingsFetch::Begin(VORN::Effect::Goods);
  if (info && circleId == Delivery::Circle::SelectCircleID()) CircleRaidInfo = info;
}

bool RaidManager::IsConnected() {
  return CircleRaidHubHandler::Instance->IsConnected() && MultiBattleHubHandler::Instance->IsConnected();
}

// The flag lives in the hub's handler, which needs it to rejoin after a drop.
bool RaidManager::InRoom() {
  return MultiBattleHubHandler::Instance && MultiBattleHubHandler::Instance->InRoom;
}
void RaidManager::SetInRoom(bool isInRoom) {
  auto& hub = MultiBattleHubHandler::Instance;
  // Either value also ends a pending leave. Without a handler nothing is stored, and InRoom stays
  // false.
  if (hub) hub->InRoom = isInRoom, hub->IsLeaving = false;
}

void RaidManager::ClearRoomMembers() {
  BattleHubHandlerConverter::RoomMembers().Clear();
  BattleHubHandlerConverter::InviteMembers().Clear();
}

void RaidManager::InitializeRoomMember(const VORN::RoomInfo& room) {
  auto& session = BattleHubHandlerConverter::Session();
  session.RoomId = room.RoomId;
  // Adds to the lists without emptying them, so ClearRoomMembers must have run before the room was
  // entered, not between the pushes and this call.
  for (auto& member : room.RoomMembers) session.RoomMembers.Add(member->UserId, member);
  for (auto& member : room.InvitedMembers) session.InviteMembers.Add(member->UserId, member);
}

int64_t RaidManager::SelfId() {
  // Needs a loaded Account::headerInfo; an id that is not a number gives 0.
  return base::ParseNumber<int64_t>(Account::headerInfo->UserInfo->Id).value_or(0);
}

void RaidManager::Forget() {
  SetInRoom(false);
  ResultSeenAt = {};
  CircleRaidInfo = nullptr;
}

}
