#pragma once

#include <functional>

#include "client/Net/Answer.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Core/Object.h"

namespace Vorn {

// The server calls of the main menu. The player waits under the loading overlay for each.
class HeaderCommunication : public engine::Component {
public:
  using Honors = VORN::List<VORN::Ref<VORN::UserHonorInfo>>;

  // Runs after CallUpdatePassword has succeeded.
  std::function<void()> callbackMenu = [] {};

  // Makes that honor the displayed one.
  Asking<void> CallUpdate(int64_t honorId);
  Asking<Honors> CallHonorInfo();
  // Sets the password with which another device can take over the account.
  void CallUpdatePassword(const base::Text& password) { Start(SetPassword(password)); }

  // Shows the message; `action` runs when its dialog has closed.
  static void CheckDialog(const base::Text& message, std::function<void()> action = nullptr);

private:
  engine::Routine<> SetPassword(base::Text password);
};

}
