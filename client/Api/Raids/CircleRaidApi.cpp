#include "client/Api/Raids/CircleRaidApi.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/CircleService.h"
#include "core/State/LastUseDeck.h"

namespace Vorn {

using namespace VORN;
using engine::Routine;

namespace {

using Multi = IMultiBattleHub;
using Lesson = ITutorialBattleHub;
using OnDone = CircleRaidApi::OnDone;

// The common shape of the operations: wait a frame, start the call, and tell the caller how it went.
template <class Start, class Success>
Routine<> CallHub(Start start, Success callback, ErrorCallback errorCallback) {
  co_await engine::NextFrame();
  auto result = co_await WebApi::CallHub(start());
  if (!result.IsSuccess) co_return errorCallback();
  if (!callback) co_return;
  if constexpr (std::is_same_v<Success, OnDone>) {
    callback();
  } else {
    callback(result.Response);
  }
}

// Calls that are yet to be started.
auto OnMulti(auto method, auto... arguments) {
  return [=] { return MultiBattleHubHandler::Instance->Call(method, arguments...); };
}
auto OnLesson(auto method) {
  return [=] { return TutorialBattleHubHandler::Instance->Call(method); };
}

// A success callback that first notes whether the player is in a room now.
template <class... Result>
std::function<void(Result...)> Noting(bool isInRoom, std::function<void(Result...)> callback) {
  return [=](Result... result) {
    RaidManager::SetInRoom(isInRoom);
    if (callback) callback(result...);
  };
}

Routine<> Fail(ErrorCallback errorCallback) {
  co_await engine::NextFrame();
  errorCallback();
}

int64_t CircleId() { return Delivery::Circle::SelectCircleID; }

}

Routine<> CircleRaidApi::GetRoomList(On<RoomListInfo> callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::GetRoomListInfoAsync, CircleId()), callback, errorCallback);
}

Routine<> CircleRaidApi::GetBattleList(On<BattleGroupInfo> callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::GetBattleListAsync, CircleId()), callback, errorCallback);
}

Routine<> CircleRaidApi::CreateAndJoinRoom(Ref<BattleInfo> info, OnRoom callback,
                                           ErrorCallback errorCallback) {
  auto deck = LastUseDeck();
  if (!deck) return Fail(errorCallback);
  return CallHub(OnMulti(Multi::CreateRoomAndJoinAsync, CircleId(), info, deck->Id), Noting(true, callback),
                 errorCallback);
}

Routine<> CircleRaidApi::JoinRoom(Text roomId, OnRoom callback, ErrorCallback errorCallback) {
  auto deck = LastUseDeck();
  if (!deck) return Fail(errorCallback);
  return CallHub(OnMulti(Multi::JoinRoomAsync, roomId, deck->Id), Noting(true, callback), errorCallback);
}

Routine<> CircleRaidApi::JoinExternalRoom(int64_t circleId, int64_t userDeckId, OnRoom callback,
                                          ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::JoinExternalRoomAsync, circleId, userDeckId), Noting(true, callback),
                 errorCallback);
}

Routine<> CircleRaidApi::LeaveRoom(OnDone callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::LeaveRoomAsync), Noting(false, callback), errorCallback);
}

Routine<> CircleRaidApi::RoomReady(ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::RoomReadyAsync), OnDone(), errorCallback);
}

Routine<> CircleRaidApi::CancelRoomReady(ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::CancelRoomReadyAsync), OnDone(), errorCallback);
}

Routine<> CircleRaidApi::SendMission(ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::SendMissionAsync), OnDone(), errorCallback);
}

Routine<> CircleRaidApi::ChangeDeck(int64_t deckId, OnDone callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::ChangeDeckAsync, deckId), callback, errorCallback);
}

Routine<> CircleRaidApi::ToBattle(On<VORN::BattleData> callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::ToBattleAsync), callback, errorCallback);
}

Routine<> CircleRaidApi::Invite(List<int64_t> targetUserId, OnRoom callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::InviteAsync, targetUserId), callback, errorCallback);
}

Routine<> CircleRaidApi::CancelInvite(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::CancelInviteAsync, targetUserId), callback, errorCallback);
}

Routine<> CircleRaidApi::KickVote(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::KickVoteAsync, targetUserId), callback, errorCallback);
}

Routine<> CircleRaidApi::Kick(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::KickAsync, targetUserId), callback, errorCallback);
}

Routine<> CircleRaidApi::CancelKickVote(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::CancelKickVoteAsync, targetUserId), callback, errorCallback);
}

Routine<> CircleRaidApi::OpenExternalMatching(OnDone callback, ErrorCallback errorCallback) {
  return CallHub(OnMulti(Multi::OpenExternalMatchingAsync), callback, errorCallback);
}

Routine<> CircleRaidApi::GetRaidInfo(int64_t circleId, On<CircleRaidInfo> callback,
                                     ErrorCallback errorCallback) {
  auto start = [=] {
    return CircleRaidHubHandler::Instance->Call(ICircleRaidHub::GetRaidInfoAsync, circleId);
  };
  On<CircleRaidInfo> keep = [=](auto& info) {
    RaidManager::CircleRaidInfo = info;
    if (callback) callback(info);
  };
  return CallHub(start, keep, errorCallback);
}

Asking<CircleRaidApi::Members> CircleRaidApi::GetCircleMemberList(int64_t circleId) {
  return WebApi::Ask(ICircleService::ListUserCircleAsync, circleId, CircleRelationStatus::Subscribed);
}

Asking<Ref<CurrentContributionList>> CircleRaidApi::GetContributionList(int64_t circleId) {
  return WebApi::Ask(ICircleRaidService::ListContributionsAsync, circleId);
}

Asking<Ref<ContributionRewardList>> CircleRaidApi::GetContributionRewardList(int64_t circleId) {
  return WebApi::Ask(ICircleRaidService::ListContributionRewardsAsync, circleId);
}

Asking<Ref<SeasonRewardList>> CircleRaidApi::GetSeasonRewardList(int64_t circleId) {
  return WebApi::Ask(ICircleRaidService::ListSeasonRewardsAsync, circleId);
}

Asking<CircleRaidApi::Received> CircleRaidApi::ReceiveContributionReward(int64_t circleId, int64_t rewardId) {
  return WebApi::Ask(ICircleRaidService::ReceiveContributionRewardAsync, circleId, rewardId);
}

Asking<CircleRaidApi::Received> CircleRaidApi::ReciveAllContributionReward(int64_t circleId) {
  return WebApi::Ask(ICircleRaidService::ReceiveAllContributionRewardAsync, circleId);
}

Routine<> TutorialRaidApi::CreateAndJoinRoom(CircleRaidApi::OnRoom callback, ErrorCallback errorCallback) {
  return CallHub(OnLesson(Lesson::CreateRoomAndJoinAsync), Noting(true, callback), errorCallback);
}

Routine<> TutorialRaidApi::RoomReady(ErrorCallback errorCallback) {
  return CallHub(OnLesson(Lesson::RoomReadyAsync), OnDone(), errorCallback);
}

Routine<> TutorialRaidApi::SendMission(ErrorCallback errorCallback) {
  return CallHub(OnLesson(Lesson::SendMissionAsync), OnDone(), errorCallback);
}

Routine<> TutorialRaidApi::ToBattle(CircleRaidApi::On<VORN::BattleData> callback,
                                    ErrorCallback errorCallback) {
  return CallHub(OnLesson(Lesson::ToBattleAsync), callback, errorCallback);
}

Routine<> TutorialRaidApi::LeaveRoom(OnDone callback, ErrorCallback errorCallback) {
  return CallHub(OnLesson(Lesson::LeaveRoomAsync), Noting(false, callback), errorCallback);
}

}
