#pragma once

#include "base/Text.h"
#include "engine/Core/Object.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// What a tooltip says.
class TooltipContent : public engine::Component {
public:
  engine::Handle<engine::Label> title, description;
  FIELDS(title, description)

  // An empty text hides its line; an absent one leaves everything as it is.
  void Setup(const base::Text& titleText, const base::Text& descriptionText) {
    if (titleText.IsNull() || descriptionText.IsNull()) return;
    title->Owner().SetActive(!titleText.empty());
    description->Owner().SetActive(!descriptionText.empty());
    title->SetText(titleText);
    description->SetText(descriptionText);
  }
};

}
