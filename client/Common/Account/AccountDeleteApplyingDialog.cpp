#include "client/Common/Account/AccountDeleteApplyingDialog.h"

#include "client/Ui/Instantiate.h"
#include "engine/Controls/Button.h"

namespace Vorn {

AccountDeleteApplyingDialog& AccountDeleteApplyingDialog::Create() {
  auto& dialog = Instantiate<AccountDeleteApplyingDialog>(dialogPath);
  auto* button = dialog.passwordViewButton->Get<engine::Button>();
  button->pressed.Add(dialog.Life(), [&dialog] { dialog.OnDownButton(); });
  button->released.Add(dialog.Life(), [&dialog] { dialog.OnUpButton(); });
  return dialog;
}

void AccountDeleteApplyingDialog::SetDatum(const base::Text& password, const base::Text& userId,
                                           const base::Text& userName) {
  passwordText->SetText(password);
  userIdText->SetText(userId);
  userNameText->SetText(userName);
  ShowPassword(false);
}

void AccountDeleteApplyingDialog::ShowPassword(bool isShown) {
  passwordText->Owner().SetActive(isShown);
  passwordHideText->Owner().SetActive(!isShown);
}

}
