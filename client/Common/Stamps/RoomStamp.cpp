/*
 * Sends a stamp over the tutorial hub or the multiplayer hub, as IsTuto says when the routine
 * runs. If that hub is null, the routine ends without sending or reporting anything.
 */
#include "client/Common/Stamps/RoomStamp.h"

#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"

namespace Vorn {

engine::Routine<> SendRoomStamp(int64_t stampId) {
  if (BattleHubHandlerConverter::IsTuto()) {
    if (auto hub = TutorialBattleHubHandler::Instance->TutorialBattleHub())
      co_await WebApi::CallHub(hub->Call(VORN::ITutorialBattleHub::SendStampAsync, stampId));
  } else if (auto hub = MultiBattleHubHandler::Instance->MultiBattleHub()) {
    co_await WebApi::CallHub(hub->Call(VORN::IMultiBattleHub::SendStampAsync, stampId));
  }
}

}
