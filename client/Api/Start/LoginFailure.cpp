#include "client/Api/Start/LoginFailure.h"

#include "base/Log.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"

namespace Vorn {

LoginFailure LoginFailure::Current() {
  try {
    throw;
  } catch (const LoginFailure& failure) {
    return failure;
  } catch (...) {
    base::Log::CurrentException("logging in");
    return {"失敗しました", "ログインに失敗しました。"};
  }
}

engine::Routine<> LoginFailure::Show(LoginFailure failure) {
  auto dialogs = DialogManager::Instance();
  if (!dialogs) co_return;
  auto& text = SimpleTextDialogContent::Create(failure.Text);
  // The size at which the advice fits into one line.
  text.SetTextSize(38);
  dialogs->OpenDialog(SimpleDialogSetting(failure.Title, {{0, "OK"}}), text);
  // Not its close callback: something graver may take the dialog's place, and then nobody is called.
  co_await engine::Until([dialog = dialogs->CurrentDialog] { return !dialog.Lives(); });
}

}
