#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/InputField.h"

namespace Vorn {

// The player types the own ID before the account is deleted.
class AccountDeleteDialog : public DialogContent {
public:
  engine::Handle<engine::InputField> _inputUserId;
  FIELDS(_inputUserId)

  const base::Text& InputText() const { return _inputUserId->GetText(); }
};

}
