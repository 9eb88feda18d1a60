#pragma once

// Thrown by a step of a login whose failure nobody has told the player yet. Calls to the server have dialogs
// of their own, and don't throw this.

#include "base/Text.h"
#include "engine/Core/Routine.h"

namespace Vorn {

struct LoginFailure {
  base::Text Title, Text;

  // A sentence on what went wrong, with the advice to find a better connection.
  static LoginFailure TryElsewhere(const base::Text& what) {
    return {"失敗しました", what + "\n通信環境の良い場所でやりなおしてください。"};
  }
  // For the exception that is being handled, whatever it is. One that no step meant to throw is logged.
  static LoginFailure Current();

  // Opens the dialog, and ends when it has closed.
  static engine::Routine<> Show(LoginFailure failure);
};

}
