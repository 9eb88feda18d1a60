#pragma once

#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The words of a tab are white while it is chosen, and black otherwise.
inline void ColourTabLabels(const engine::Toggle& tab) {
  float light = tab.IsOn() ? 1 : 0;
  for (auto* label : tab.Owner().GetAllBelow<engine::Label>(true)) label->SetColour({light, light, light, 1});
}

}
