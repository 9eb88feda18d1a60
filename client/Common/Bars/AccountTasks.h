#pragma once

#include "client/Common/Bars/Header.h"

namespace Vorn {

// The home screen's main menu and the account tasks that it starts. The player's input is checked before it
// is sent, and the menu opens again after every message.
class AccountTasks : public engine::Component {
public:
  // Makes the calls about honors.
  engine::Handle<Header> header;
  FIELDS(header)

  void OpenMenuDialog();
  OPERATIONS(OpenMenuDialog)

  Asking<void> UpdateHonorInfp(int64_t id) { return header->CallUpdate(id); }
  Asking<Header::Honors> CallHonorInfo() { return header->CallHonorInfo(); }
  // Accepts 8 to 15 ASCII letters and digits.
  void UpdatePassword(const base::Text& password);
  // The player confirms the deletion by typing their own user ID.
  void ActionAccountDeletePasswordIssue(const base::Text& userIdText);
  // The same for any menu. After a wrong ID `reopenMenu` runs.
  static void RequestDeletion(engine::Component& owner, const base::Text& userIdText,
                              std::function<void()> reopenMenu);

private:
  engine::Routine<> SetPassword(base::Text password);
  void PasswordSetCheckDialog(const base::Text& text);
};

}
