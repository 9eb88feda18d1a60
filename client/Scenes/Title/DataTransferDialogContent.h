#pragma once

#include "base/ParseNumber.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/InputField.h"

namespace Vorn {

// Takes ID and password of an account that comes from another device.
class DataTransferDialogContent : public DialogContent {
public:
  engine::Handle<engine::InputField> codeInputField, passwordInputField;
  // A line under the fields.
  engine::Handle<engine::Label> text;
  FIELDS(codeInputField, passwordInputField, text)

  void SetUp() { text->SetText(""); }

  // 0 until a number has been typed. Text that is no number leaves it unchanged.
  uint64_t Code() const { return code_; }
  // Absent until something has been typed.
  const base::Text& Password() const { return password_; }

  void UpdateId() { code_ = base::ParseNumber<uint64_t>(codeInputField->GetText()).value_or(code_); }
  void UpdatePassword() { password_ = passwordInputField->GetText().Str(); }
  OPERATIONS(UpdateId, UpdatePassword)

private:
  uint64_t code_ = 0;
  base::Text password_;
};

}
