#pragma once

#include "base/Text.h"
#include "engine/Core/Object.h"

namespace Vorn {

// Opens the main menu and does what its account entries ask for. Every outcome leads back to the menu.
class AccountTasks : public engine::Component {
public:
  void OpenMenuDialog();
  OPERATIONS(OpenMenuDialog)

  // From 8 to 15 letters and digits.
  void UpdatePassword(const base::Text& password);
  // The player has typed the own ID to confirm it.
  void ActionAccountDeletePasswordIssue(const base::Text& userIdText);

private:
  void CheckDialog(const base::Text& message);
  static void WebApiFailed();
};

}
