#pragma once

#include "core/Shared/Hubs/BattleCommand.h"
#include "core/Shared/Hubs/BattleResult.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "core/Shared/Service.h"

namespace VORN {

// A room of a circle raid, from its making to the battle's result.
HUB_CONTRACT(IMultiBattleHub,
  (GetRoomListInfoAsync, Ref<RoomListInfo>(int64_t circleId)),
  (GetRoomInfoAsync, Ref<RoomInfo>(Text roomId)),
  (GetBattleListAsync, Ref<BattleGroupInfo>(int64_t circle)),
  (CreateRoomAndJoinAsync, Ref<RoomInfo>(int64_t circleId, Ref<BattleInfo> battleInfo, int64_t useDeckId)),
  (InviteAsync, Ref<RoomInfo>(List<int64_t> targetUserIdList)),
  (CancelInviteAsync, Ref<RoomInfo>(int64_t userId)),
  (KickAsync, Ref<RoomInfo>(int64_t targetUserId)),
  (KickVoteAsync, Ref<RoomInfo>(int64_t targetUserId)),
  (CancelKickVoteAsync, Ref<RoomInfo>(int64_t targetUserId)),
  (JoinRoomAsync, Ref<RoomInfo>(Text roomId, int64_t useDeckId)),
  (LeaveRoomAsync, void()),
  (RoomReadyAsync, void()),
  (CancelRoomReadyAsync, void()),
  (ChangeDeckAsync, void(int64_t deckId)),
  (SendMissionAsync, void()),
  (ToBattleAsync, Ref<BattleData>()),
  (BattleReadyAsync, void()),
  (BattleEndAsync, void(Ref<UserSimulationData> data)),
  (SendCommandAsync, void(Ref<BattleCommandBase> command)),
  (HarmonizeAsync, Ref<ProgressData>()),
  (SendStampAsync, void(int64_t stampId)),
  (RequestCircleForHelpAsync, void()),
  (ReconnectAsync, void()),
  (OpenExternalMatchingAsync, void()),
  (JoinExternalRoomAsync, Ref<RoomInfo>(int64_t circleId, int64_t useDeckId)),
  (CreateAndJoinDebugRoom, void()))

// The battle's clock starts at `startTime`. An error's code is that of a failed call.
HUB_CONTRACT(IMultiBattleHubReceiver,
  (OnJoinRoom, void(Ref<RoomMember> member)),
  (OnLeaveRoom, void(Ref<RoomMember> member)),
  (OnBreakUp, void(Ref<RoomInfo> room)),
  (OnInviteUser, void(List<Ref<InvitedMember>> members)),
  (OnCanceledInviteUser, void(Ref<InvitedMember> member)),
  (OnVoteKickUser, void(Ref<RoomMember> member)),
  (OnCancelVoteKick, void(Ref<RoomMember> member)),
  (OnKick, void(Ref<RoomMember> member)),
  (OnRoomReady, void(Ref<RoomMember> member)),
  (OnChangeDeck, void(Ref<RoomMember> member)),
  (OnSendMission, void(Ref<RoomInfo> room)),
  (OnBattleStart, void(DateTime startTime, Ref<BattleData> data)),
  (OnToBattleResult, void(Ref<BattleResultData> resultData)),
  (ReceiveBattleCommand, void(Ref<BattleCommandBase> command)),
  (OnReceivedStamp, void(Ref<RoomMember> member, int64_t stampId)),
  (OnChangeExternalMatching, void(Ref<RoomInfo> room)),
  (OnError, void(int32_t statusCode, Text errorMessage)))

}
