#pragma once

#include "client/Common/Bars/Header.h"

namespace Vorn {

// The main menu as the home screen opens it: what is typed is checked before it is sent.
// Every outcome leads back to the menu.
class AccountTasks : public engine::Component {
public:
  // Makes the calls.
  engine::Handle<Header> header;
  FIELDS(header)

  void OpenMenuDialog();
  OPERATIONS(OpenMenuDialog)

  // From 8 to 15 letters and digits.
  void UpdatePassword(const base::Text& password);
  // The player has typed the own ID to confirm it.
  void ActionAccountDeletePasswordIssue(const base::Text& userIdText);
  // The same for any menu. A wrong ID is reported, and then leads to `reopenMenu`.
  static void RequestDeletion(engine::Component& owner, const base::Text& userIdText,
                              std::function<void()> reopenMenu);

private:
  void CheckDialog(const base::Text& message);
};

}
