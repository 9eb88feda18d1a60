#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// What the menu of the home screen asks for the player's account. Both callbacks may be left out.
class MenuApi {
public:
  // The password by which another device can take the account over.
  static engine::Routine<> SetPassword(base::Text password, std::function<void()> callback,
                                       ErrorCallback errorCallback);
  // Asks for the deletion of the account. The answer holds the password that calls it back; it is kept on the
  // device too.
  static engine::Routine<> SetAccountDeletePassword(Callback<VORN::DeleteUserResultInfo> callback,
                                                    ErrorCallback errorCallback);
};

}
