#pragma once

#include <functional>

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Core/Object.h"

namespace Vorn {

// The server calls of the main menu. Each opens the loading overlay until the reply is in. A failed call has
// shown its own dialog by then, so here it only closes the overlay.
class HeaderCommunication : public engine::Component {
public:
  using Honors = VORN::List<VORN::Ref<VORN::UserHonorInfo>>;

  // Runs after CallUpdatePassword has succeeded.
  std::function<void()> callbackMenu = [] {};

  // Makes that honor the displayed one.
  void CallUpdate(int64_t honorId, std::function<void()> callback);
  void CallHonorInfo(Callback<Honors> content);
  // Sets the password with which another device can take over the account.
  void CallUpdatePassword(const base::Text& password);

  // Closes the loading overlay and shows the message; `action` runs when its dialog has closed.
  static void CheckDialog(const base::Text& message, std::function<void()> action = nullptr);
  static void WebApiFailed();

private:
  void PasswordSetCheckDialog();
};

}
