#include "client/Api/Start/AccountSaving.h"

#include "base/Log.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

bool SaveAccount(const std::function<void()>& write) {
  try {
    write();
    return true;
  } catch (...) {
    base::Log::CurrentException("writing the account's file");
  }
  if (auto dialogs = DialogManager::Instance()) {
    dialogs->OpenMessage("情報", "アカウント情報を保存できませんでした。\n端末の空き容量を確認して、"
                                 "もう一度お試しください。");
  }
  return false;
}

}
