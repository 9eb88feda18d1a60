#include "client/Common/Bars/HeaderCommunication.h"

#include "client/Api/People/HonorApi.h"
#include "client/Api/Start/MenuApi.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

namespace {

// Blocks the screen, and returns the callback that frees it before it goes on with `next`.
template <class Next> auto BlockUntil(Next next) {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  return [next = std::move(next)](const auto&... answer) {
    LoadingManager::CloseLoading();
    next(answer...);
  };
}

}

void HeaderCommunication::CallUpdate(int64_t honorId, std::function<void()> callback) {
  Start(Tell(HonorApi::SetHonorInfo(honorId), BlockUntil(std::move(callback)), WebApiFailed));
}

void HeaderCommunication::CallHonorInfo(Callback<Honors> content) {
  Start(Tell(HonorApi::GetHonorInfo(), BlockUntil(std::move(content)), WebApiFailed));
}

void HeaderCommunication::CallUpdatePassword(const base::Text& password) {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  Start(MenuApi::SetPassword(password, [this] { PasswordSetCheckDialog(); }, WebApiFailed));
}

void HeaderCommunication::PasswordSetCheckDialog() {
  LoadingManager::CloseLoading();
  callbackMenu();
}

void HeaderCommunication::CheckDialog(const base::Text& message, std::function<void()> action) {
  LoadingManager::CloseLoading();
  DialogManager::Instance()->OpenMessage("情報", message, [action = std::move(action)](Dialog&) {
    if (action) action();
  });
}

void HeaderCommunication::WebApiFailed() { LoadingManager::CloseLoading(); }

}
