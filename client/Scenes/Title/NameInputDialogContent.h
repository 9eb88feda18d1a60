#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/InputField.h"

namespace Vorn {

// Asks a new player for a name, with the terms and the privacy policy at hand.
class NameInputDialogContent : public DialogContent {
public:
  engine::Handle<engine::InputField> nameInputField;
  // Seen when the server didn't take a name.
  engine::Handle<engine::Label> refusalText;
  FIELDS(nameInputField, refusalText)

  void SetUp(const base::Text& name, const base::Text& refusal);
  const base::Text& Name() const { return nameInputField->GetText(); }
  // The refusal was of the name before.
  void OnStarted() override;
  void ToTeamOfService();
  void ToPrivacyPollicy();
  OPERATIONS(ToTeamOfService, ToPrivacyPollicy)
};

}
