#include "client/Net/BattleHubHandlerConverter.h"

#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "core/State/Account.h"

namespace Vorn {

bool BattleHubHandlerConverter::IsTuto() { return Account::IsTutee(); }

BattleHubSession& BattleHubHandlerConverter::Session() {
  if (IsTuto()) return *TutorialBattleHubHandler::Instance;
  return *MultiBattleHubHandler::Instance;
}

}
