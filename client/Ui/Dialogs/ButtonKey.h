#pragma once

#include "engine/Controls/Button.h"
#include "engine/Draw/Window.h"

namespace Vorn {

// Beside a button: a key presses it too, unless it was meant for a dialog or for a text field.
//
//   Anywhere hold=fill
//     + Button calls=OnNext
//     + ButtonKey
class ButtonKey : public engine::Component {
public:
  engine::Key key = engine::Key::Enter;
  FIELDS(key)

  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { isListening_ = isPressed_ = false; }

private:
  // As the last frame left it: by the time the key comes here, it may have closed a dialog or ended the
  // typing.
  bool isListening_ = false;
  bool isPressed_ = false;
};

}
