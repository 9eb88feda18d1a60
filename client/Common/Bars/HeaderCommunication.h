#pragma once

#include <functional>

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Core/Object.h"

namespace Vorn {

// What the main menu asks of the server. The screen is blocked until the answer has come; a failure has been
// told by the call itself, and only frees the screen again.
class HeaderCommunication : public engine::Component {
public:
  using Honors = VORN::List<VORN::Ref<VORN::UserHonorInfo>>;

  // Shows that honor beside the player's name.
  void CallUpdate(int64_t honorId, std::function<void()> callback);
  void CallHonorInfo(Callback<Honors> content);
  // Sets the password by which another device can take the account over.
  void CallUpdatePassword(const base::Text& password, std::function<void()> callbackMenu);

  // Frees the screen and says a sentence; `action` follows when it has been read.
  static void CheckDialog(const base::Text& message, std::function<void()> action = nullptr);
  static void WebApiFailed();
};

}
