#include "client/Scenes/Battle/Gauges/SkillGaugeUI.h"

#include <algorithm>

namespace Battle::UI {

void SkillGaugeUI::SetValue(int32_t value) {
  // A cell that is still filling is faint: only full ones are easily counted.
  constexpr float FillingAlpha = 0.5f;
  CurrentValue = std::min(value, gaugeNum * SINGLE_MAX);
  for (int32_t below = 0; auto& cell : gaugeList) {
    int32_t points = std::clamp(CurrentValue - below, 0, SINGLE_MAX);
    cell->SetFill(float(points) / SINGLE_MAX);
    cell->SetAlpha(points < SINGLE_MAX ? FillingAlpha : 1);
    below += SINGLE_MAX;
  }
  if (countText) countText->SetText(std::to_string(std::max(CurrentValue, 0) / SINGLE_MAX));
}

}
