#pragma once

// What Enter and Escape press in a dialog: Enter the button that confirms, Escape the one that cancels (of
// several negative ones the first), both the only one. Enter presses nothing where several confirm, and
// Escape doesn't press an only button that confirms what the player has written or chosen.
//
// A frame without a row of buttons names its own:
//
//   + DialogKeys confirmButton=Go closeButton=Close

#include "client/Ui/Dialogs/Dialog.h"
#include "engine/Controls/Button.h"

namespace Vorn {

class DialogKeys : public engine::Component {
public:
  engine::Handle<engine::Button> confirmButton, closeButton;
  FIELDS(confirmButton, closeButton)

  // Presses only what is reached. Says whether there was something to press.
  static bool Press(const Dialog& dialog, engine::Key key);
  // A finger could press it too: it lies under no loading screen and no tutorial's cover.
  static bool IsReached(const engine::Button& button);
};

}
