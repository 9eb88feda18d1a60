#pragma once

#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle::UI {

// A skill gauge of five cells (template battle/skill-gauge).
class SkillGaugeUI : public engine::Component {
public:
  static constexpr int32_t SINGLE_MAX = 1000, gaugeNum = 5;

  void SetValue(int32_t value);
  int32_t CurrentValue = 0;

  std::vector<engine::Handle<engine::Image>> gaugeList;
  // The number of full cells; may be missing.
  engine::Handle<engine::Label> countText;
  FIELDS(gaugeList, countText)
};

}
