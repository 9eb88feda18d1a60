#include "client/Scenes/Battle/Hud/DestroyComboUI.h"

#include <algorithm>

namespace Battle::UI {

namespace {

// One for each hundred.
constexpr engine::Colour ComboColours[] = {
    {1, 1, 1, 1},    {0, 1, 1, 1},    {0, 0, 1, 1},
    {0, 1, 0, 1},    {0, 1, 0.5f, 1}, {1, 0.92156863f, 0.015686275f, 1},
    {1, 0.5f, 0, 1}, {1, 0, 0, 1},
};

}

void DestroyComboUI::SetCount(int32_t count) {
  SetComboNum(count);
  if (count == prevCount) return;
  prevCount = std::exchange(CurrentCount, count);
  TintComboNum(count);
  animator->SetTrigger("countUp");
}

void DestroyComboUI::ResetCount() {
  CurrentCount = prevCount = 0;
  SetComboNum(0);
  TintComboNum(0);
}

void DestroyComboUI::SetComboNum(int32_t count) { comboNumText->SetText(std::to_string(count)); }

engine::Colour DestroyComboUI::ColourOf(int32_t count) {
  return ComboColours[std::clamp(count / 100, 0, int(std::size(ComboColours)) - 1)];
}

}
