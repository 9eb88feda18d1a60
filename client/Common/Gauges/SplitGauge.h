#pragma once

#include <algorithm>
#include <vector>

#include "engine/Ui/Image.h"

namespace Vorn {

// A gauge of equal segments that fill one after another.
class SplitGauge : public engine::Component {
public:
  std::vector<engine::Handle<engine::Image>> gauges;
  FIELDS(gauges)

  // Empty when `max` is 0.
  void SetGauge(float max, float current) {
    float segments = max == 0 ? 0 : std::clamp(current / max, 0.f, 1.f) * float(gauges.size());
    for (auto& gauge : gauges) gauge->SetFill(std::clamp(segments--, 0.f, 1.f));
  }
  void SetGauge(std::integral auto max, std::integral auto current) { SetGauge(float(max), float(current)); }
};

}
