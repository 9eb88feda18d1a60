/*
 * Opens the chat hub for the cached player, has it monitored, then joins.
 */
#include "client/Api/Start/ChatAccess.h"

#include "base/ParseNumber.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/Account.h"

namespace Vorn {

bool ChatAccess::IsNeeded() { return !ReconnectHubManager::Instance().IsChatHubMonitored(); }

engine::Routine<bool> ChatAccess::Connect() {
  co_await engine::NextFrame();
  // An owner left from an earlier session is used again.
  if (!ChatHubHandler::Instance) ChatHubHandler::Instance = std::make_unique<ChatHubHandler>();
  auto& chat = *ChatHubHandler::Instance;
  int64_t selfId = base::ParseNumber<int64_t>(Account::headerInfo->UserInfo->Id).value_or(0);
  if (!co_await chat.Create(selfId)) {
    // Lets the player close any open dialog before the caller goes on; without a manager there is
    // nothing to wait for.
    co_await engine::Until([] { return !DialogManager::Instance() || !DialogManager::Instance()->IsOpen(); });
    co_return false;
  }
  ReconnectHubManager::Instance().MonitorChatHub();
  co_await chat.Join();
  co_return true;
}

}
