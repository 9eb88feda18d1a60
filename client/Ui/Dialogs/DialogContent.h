#pragma once

#include <string>
#include <vector>

#include "client/Ui/ClickSounds.h"
#include "engine/Core/Object.h"

namespace Vorn {

// What lies inside a dialog: a text, a list, a form. Its template decides how large the dialog becomes (see
// DialogBody). A body that works while it is seen starts in Open and stops in Close.
class DialogContent : public engine::Component, public ClickSounds {
public:
  // The dialog is shown, also once more when those above it have closed.
  virtual void Open() {}
  virtual void Close() {}

  // Every button and every toggle in the body clicks, but for objects with these names.
  void SetClickPlaySeEvent(const std::vector<std::string>& ingnoreTargetNames = {}) {
    AddClickSounds(Owner().GetAllBelow<engine::Selectable>(true), ingnoreTargetNames);
  }
};

}
