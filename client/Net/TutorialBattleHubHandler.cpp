/*
 * Connects the hub of the tutorial battle and returns the player to its room after a drop.
 */
#include "client/Net/TutorialBattleHubHandler.h"

namespace Vorn {

TutorialBattleHubHandler::TutorialBattleHubHandler() { Hear<VORN::ITutorialBattleHubReceiver>(*receiver_); }

engine::Routine<bool> TutorialBattleHubHandler::Create(int64_t selfId) {
  co_await engine::NextFrame();
  SelfId = selfId;
  co_return co_await Connect("通信に失敗しました", nullptr);
}

// Always asks, without checking for a room first.
engine::Routine<bool> TutorialBattleHubHandler::Rejoin() {
  return Succeeds(Call(VORN::ITutorialBattleHub::ReconnectAsync));
}

}
