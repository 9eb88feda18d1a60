#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

// What the menu of the home screen asks for the player's account.
class MenuApi {
public:
  // The password by which another device can take the account over.
  static Asking<void> SetPassword(base::Text password);
  // Asks for the deletion of the account. The answer holds the password that calls it back; it is kept on the
  // device too, and there is no answer when it can't be.
  static Asking<VORN::Ref<VORN::DeleteUserResultInfo>> SetAccountDeletePassword();
  // The server may have filed a deletion whose answer, and with it the only password, never came. The player
  // was told that it has failed, so it is withdrawn, by the identifier that opens the account. Asks for
  // nothing when the device has the password. No failure is told.
  static Asking<void> WithdrawMissedDeletion();
};

}
