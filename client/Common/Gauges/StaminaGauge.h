#pragma once

// A circle's stamina: one segment a point, the number, and the time until the next point comes back. While it
// is seen, it follows CircleStamina.

#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class StaminaGauge : public engine::Component {
public:
  static constexpr int32_t maxStamina = 10, minStamina = 0;
  // More than this is written as "99+".
  static constexpr int32_t drawMax = 99;

  // Its children are the segments, as many as points can come back.
  engine::Handle<engine::Object> gauges;
  engine::Handle<engine::Label> timerText, staminaText;
  FIELDS(gauges, timerText, staminaText)

  // Shows that circle from now on.
  void StartTimer(int64_t circleId);
  void SetGauge(int32_t stamina);
  void SetStaminaNum(int32_t stamina);
  int64_t CurrentCircleId() const { return circleId_; }

  void OnFrame() override { ShowCircle(); }

private:
  void ShowCircle();

  int64_t circleId_ = 0;
};

}
