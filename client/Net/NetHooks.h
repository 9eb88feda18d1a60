#pragma once

// What the connection needs from rooms that stand higher. client/App fills this in at the start; what nobody
// fills does nothing.

#include <functional>

#include "base/Text.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/CircleInfo.h"

namespace Vorn {

struct NetHooks {
  // The notice that the account will be deleted, with the password by which the player can call it back.
  std::function<engine::Handle<DialogContent>(const base::Text& password, const base::Text& userId,
                                              const base::Text& userName)>
      MakeAccountDeleteApplying = [](auto&...) { return nullptr; };
  // The circles that the player belongs to have been listed anew.
  std::function<void(VORN::List<VORN::Ref<VORN::CircleInfo>>)> KeepOwnCircles = [](auto) {};
  // The layer over the scenes shows the circle's chat, or closes for a beginner.
  std::function<void()> ShowCircleChat = [] {};

  static NetHooks& Get() {
    static NetHooks hooks;
    return hooks;
  }
};

}
