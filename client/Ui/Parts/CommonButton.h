#pragma once

#include "client/Ui/Parts/BazButton.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A button whose caption is set by code, if it has one.
class CommonButton : public BazButton {
public:
  engine::Handle<engine::Label> textComponent;
  BASE(BazButton)
  FIELDS(textComponent)

  void SetText(const base::Text& text) {
    if (textComponent) textComponent->SetText(text);
  }
};

}
