#pragma once

// Every server operation of the circle raids. Rooms are calls on a battle hub, the raid status is a call on
// the raid hub, contributions and rewards are service calls. The hubs must have been connected
// (RaidManager::TransitCircleRaid). Rooms are looked for and made in the selected circle, and entered with
// the last used deck; without a deck the error callback runs and nothing is sent.

#include "client/Api/Callbacks.h"
#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/CircleRaidService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class CircleRaidApi {
public:
  template <class T> using On = Callback<VORN::Ref<T>>;
  using OnRoom = On<VORN::RoomInfo>;
  using OnDone = std::function<void()>;
  using Members = VORN::List<VORN::Ref<VORN::CircleMemberInfo>>;
  using Received = VORN::Ref<VORN::ReceiveCircleRewardResult>;

  static engine::Routine<> GetRoomList(On<VORN::RoomListInfo> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetBattleList(On<VORN::BattleGroupInfo> callback, ErrorCallback errorCallback);

  // These keep RaidManager::InRoom.
  static engine::Routine<> CreateAndJoinRoom(VORN::Ref<VORN::BattleInfo> info, OnRoom callback,
                                             ErrorCallback errorCallback);
  static engine::Routine<> JoinRoom(base::Text roomId, OnRoom callback, ErrorCallback errorCallback);
  static engine::Routine<> JoinExternalRoom(int64_t circleId, int64_t userDeckId, OnRoom callback,
                                            ErrorCallback errorCallback);
  static engine::Routine<> LeaveRoom(OnDone callback, ErrorCallback errorCallback);

  // Their success is seen in what the hub pushes.
  static engine::Routine<> RoomReady(ErrorCallback errorCallback);
  static engine::Routine<> CancelRoomReady(ErrorCallback errorCallback);
  static engine::Routine<> SendMission(ErrorCallback errorCallback);

  static engine::Routine<> ChangeDeck(int64_t deckId, OnDone callback, ErrorCallback errorCallback);
  static engine::Routine<> ToBattle(On<VORN::BattleData> callback, ErrorCallback errorCallback);
  static engine::Routine<> Invite(VORN::List<int64_t> targetUserId, OnRoom callback,
                                  ErrorCallback errorCallback);
  static engine::Routine<> CancelInvite(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback);
  static engine::Routine<> KickVote(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback);
  static engine::Routine<> Kick(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback);
  static engine::Routine<> CancelKickVote(int64_t targetUserId, OnRoom callback, ErrorCallback errorCallback);
  static engine::Routine<> OpenExternalMatching(OnDone callback, ErrorCallback errorCallback);

  // Keeps the answer in RaidManager::CircleRaidInfo.
  static engine::Routine<> GetRaidInfo(int64_t circleId, On<VORN::CircleRaidInfo> callback,
                                       ErrorCallback errorCallback);

  // None of these updates a cache. Received rewards lie in the present box.
  static Asking<Members> GetCircleMemberList(int64_t circleId);
  static Asking<VORN::Ref<VORN::CurrentContributionList>> GetContributionList(int64_t circleId);
  static Asking<VORN::Ref<VORN::ContributionRewardList>> GetContributionRewardList(int64_t circleId);
  static Asking<VORN::Ref<VORN::SeasonRewardList>> GetSeasonRewardList(int64_t circleId);
  static Asking<Received> ReceiveContributionReward(int64_t circleId, int64_t rewardId);
  static Asking<Received> ReciveAllContributionReward(int64_t circleId);
};

// The same for the one room of a new player's first battle.
class TutorialRaidApi {
public:
  static engine::Routine<> CreateAndJoinRoom(CircleRaidApi::OnRoom callback, ErrorCallback errorCallback);
  static engine::Routine<> RoomReady(ErrorCallback errorCallback);
  static engine::Routine<> SendMission(ErrorCallback errorCallback);
  static engine::Routine<> ToBattle(CircleRaidApi::On<VORN::BattleData> callback,
                                    ErrorCallback errorCallback);
  static engine::Routine<> LeaveRoom(CircleRaidApi::OnDone callback, ErrorCallback errorCallback);
};

}
