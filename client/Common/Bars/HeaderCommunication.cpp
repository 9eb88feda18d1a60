#include "client/Common/Bars/HeaderCommunication.h"

#include "client/Api/People/HonorApi.h"
#include "client/Api/Start/MenuApi.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

Asking<void> HeaderCommunication::CallUpdate(int64_t honorId) {
  Loading busy;
  // Another dialog that opens ends the menu's routine. The header gets to know the new honor all the same.
  co_return co_await engine::StartRoutine(HonorApi::SetHonorInfo(honorId));
}

auto HeaderCommunication::CallHonorInfo() -> Asking<Honors> {
  Loading busy;
  co_return co_await HonorApi::GetHonorInfo();
}

engine::Routine<> HeaderCommunication::SetPassword(base::Text password) {
  Loading busy;
  if (co_await MenuApi::SetPassword(password)) callbackMenu();
}

void HeaderCommunication::CheckDialog(const base::Text& message, std::function<void()> action) {
  DialogManager::Instance()->OpenMessage("情報", message, [action = std::move(action)](Dialog&) {
    if (action) action();
  });
}

}
