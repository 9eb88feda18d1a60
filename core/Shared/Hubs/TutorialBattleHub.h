#pragma once

#include "core/Shared/Hubs/BattleCommand.h"
#include "core/Shared/Hubs/BattleResult.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "core/Shared/Service.h"

namespace VORN {

// The raid battle of the tutorial: a room of the player's own. Its other members exist only on the device.
HUB_CONTRACT(ITutorialBattleHub,
  (CreateRoomAndJoinAsync, Ref<RoomInfo>()),
  (LeaveRoomAsync, void()),
  (RoomReadyAsync, void()),
  (SendMissionAsync, void()),
  (ToBattleAsync, Ref<BattleData>()),
  (BattleReadyAsync, void()),
  (BattleEndAsync, void(Ref<UserSimulationData> data, int32_t tutorialProgress)),
  (SendCommandAsync, void(Ref<BattleCommandBase> command)),
  (HarmonizeAsync, Ref<ProgressData>()),
  (SendStampAsync, void(int64_t stampId)),
  (ReconnectAsync, void()))

HUB_CONTRACT(ITutorialBattleHubReceiver,
  (OnJoinRoom, void(Ref<RoomMember> member)),
  (OnRoomReady, void(Ref<RoomMember> member)),
  (OnSendMission, void(Ref<RoomInfo> room)),
  (OnBattleStart, void(DateTime startTime, Ref<BattleData> data)),
  (OnToBattleResult, void(Ref<BattleResultData> resultData)),
  (ReceiveBattleCommand, void(Ref<BattleCommandBase> command)),
  (OnReceivedStamp, void(Ref<RoomMember> member, int64_t stampId)),
  (OnError, void(int32_t statusCode, Text errorMessage)))

}
