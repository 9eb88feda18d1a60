#pragma once

#include "client/Common/Account/SiteSettings.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/State/Account.h"
#include "engine/Draw/Device.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// Tells that the account is waiting for its deletion. With the password shown here the player can cancel that
// on the web site; it is visible only while the view button is held.
class AccountDeleteApplyingDialog : public DialogContent {
public:
  static constexpr const char* dialogPath = "account/DeleteApplying";
  static AccountDeleteApplyingDialog& Create();

  engine::Handle<engine::Object> passwordViewButton;
  engine::Handle<engine::Label> passwordText, passwordHideText, userIdText, userNameText;
  FIELDS(passwordViewButton, passwordText, passwordHideText, userIdText, userNameText)

  void SetDatum(const base::Text& password, const base::Text& userId, const base::Text& userName);
  void OnDownButton() { ShowPassword(true); }
  void OnUpButton() { ShowPassword(false); }
  void CopyPassword() { engine::Device::SetClipboard(passwordText->GetText()); }
  void OpenUrl() { SiteSettings::OpenConfirmation(Account::Code()); }
  OPERATIONS(CopyPassword, OpenUrl)

private:
  void ShowPassword(bool isShown);
};

}
