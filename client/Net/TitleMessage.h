#pragma once

#include "base/Text.h"

namespace Vorn {

// The last message before the title: something is lost without which the game can't go on. It takes the place
// of every open dialog, and closing it returns to the title. During a scene change it waits for the new
// scene; if that is the title, there is nothing left to say.
class TitleMessage {
public:
  // On the main thread.
  static void Show(const base::Text& text);
};

}
