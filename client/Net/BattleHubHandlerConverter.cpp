#include "client/Net/BattleHubHandlerConverter.h"

#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "core/State/Account.h"

namespace Vorn {

bool BattleHubHandlerConverter::IsTuto() {
  auto& header = Account::headerInfo;
  return header && header->UserInfo->UserKind == VORN::UserKind::Tutee;
}

BattleHubSession& BattleHubHandlerConverter::Session() {
  if (IsTuto()) return *TutorialBattleHubHandler::Instance;
  return *MultiBattleHubHandler::Instance;
}

}
