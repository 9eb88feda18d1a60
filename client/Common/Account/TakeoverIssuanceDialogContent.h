#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/State/Account.h"
#include "engine/Controls/InputField.h"
#include "engine/Draw/Device.h"

namespace Vorn {

// What the player needs to go on playing on another device: the ID, and a password to choose.
class TakeoverIssuanceDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> codeText;
  engine::Handle<engine::InputField> passwordInputField;
  FIELDS(codeText, passwordInputField)

  void Initialize() { codeText->SetText(std::to_string(Account::headerInfo->UserInfo->Code)); }
  const base::Text& Password() const { return password_; }

  void UpdatePassword() { password_ = passwordInputField->GetText().Str(); }
  // Copies the ID, whatever its name says.
  void CopyPassword() { engine::Device::SetClipboard(codeText->GetText()); }
  OPERATIONS(UpdatePassword, CopyPassword)

private:
  base::Text password_;
};

}
