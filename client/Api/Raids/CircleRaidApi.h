#pragma once

// Every server operation of the circle raids. Rooms are calls on a battle hub, the raid status is a call on
// the raid hub, contributions and rewards are service calls. The hubs must have been connected
// (RaidManager::TransitCircleRaid). Rooms are looked for and made in the selected circle, and entered with
// the last used deck; without a deck nothing is sent, and there is no answer.

#include "client/Net/Answer.h"
#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/CircleRaidService.h"

namespace Vorn {

class CircleRaidApi {
public:
  using Room = Asking<VORN::Ref<VORN::RoomInfo>>;
  using Members = VORN::List<VORN::Ref<VORN::CircleMemberInfo>>;
  using Received = VORN::Ref<VORN::ReceiveCircleRewardResult>;

  static Asking<VORN::Ref<VORN::RoomListInfo>> GetRoomList();
  static Asking<VORN::Ref<VORN::BattleGroupInfo>> GetBattleList();

  // These keep RaidManager::InRoom. Whoever enters a room shows what they answer, and then lets the hub go on
  // with HubOwner::ReleasePushes; the lobby does that.
  static Room CreateAndJoinRoom(VORN::Ref<VORN::BattleInfo> info);
  static Room JoinRoom(base::Text roomId);
  static Room JoinExternalRoom(int64_t circleId, int64_t userDeckId);
  static Asking<void> LeaveRoom();

  // Their success is seen in what the hub pushes.
  static Asking<void> RoomReady();
  static Asking<void> CancelRoomReady();
  static Asking<void> SendMission();

  static Asking<void> ChangeDeck(int64_t deckId);
  static Asking<VORN::Ref<VORN::BattleData>> ToBattle();
  static Room Invite(VORN::List<int64_t> targetUserId);
  static Room CancelInvite(int64_t targetUserId);
  static Room KickVote(int64_t targetUserId);
  static Room Kick(int64_t targetUserId);
  static Room CancelKickVote(int64_t targetUserId);
  static Asking<void> OpenExternalMatching();

  // Keeps the answer in RaidManager::CircleRaidInfo.
  static Asking<VORN::Ref<VORN::CircleRaidInfo>> GetRaidInfo(int64_t circleId);

  // None of these updates a cache. Received rewards lie in the present box.
  static Asking<Members> GetCircleMemberList(int64_t circleId);
  static Asking<VORN::Ref<VORN::CurrentContributionList>> GetContributionList(int64_t circleId);
  // `isAskedFor`: the player waits for it, and is told of a failure.
  static Asking<VORN::Ref<VORN::ContributionRewardList>> GetContributionRewardList(int64_t circleId,
                                                                                   bool isAskedFor = true);
  static Asking<VORN::Ref<VORN::SeasonRewardList>> GetSeasonRewardList(int64_t circleId);
  static Asking<Received> ReceiveContributionReward(int64_t circleId, int64_t rewardId);
  static Asking<Received> ReciveAllContributionReward(int64_t circleId);
};

// The same for the one room of a new player's first battle.
class TutorialRaidApi {
public:
  static CircleRaidApi::Room CreateAndJoinRoom();
  static Asking<void> RoomReady();
  static Asking<void> SendMission();
  static Asking<VORN::Ref<VORN::BattleData>> ToBattle();
  static Asking<void> LeaveRoom();
};

}
