/*
 * Runs the given write and turns whatever it throws into a log entry, a message and false.
 */
#include "client/Api/Start/AccountSaving.h"

#include "base/Log.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/NextIdentifier.h"

namespace Vorn {

bool SaveAccount(const std::function<void()>& write) {
  try {
    write();
    // Comes after the write, so a write that throws leaves the identifier remembered.
    NextIdentifier::ForgetIfUsed();
    return true;
  } catch (...) {
    base::Log::CurrentException("writing the account's file");
  }
  if (auto dialogs = DialogManager::Instance()) {
    dialogs->OpenMessage("情報", "アカウント情報を保存できませんでした。\n"
                                 "端末の空き容量を確認して、\nもう一度お試しください。");
  }
  return false;
}

}
