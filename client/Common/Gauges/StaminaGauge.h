#pragma once

// A circle's stamina: one segment a point, the number, and the time until the next point comes back. It goes
// by the header that the server last sent and counts on by itself, a point every two hours, while it is
// seen.

#include "base/Time.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class StaminaGauge : public engine::Component {
public:
  static constexpr int32_t maxStamina = 10, minStamina = 0;
  // More than this is written as "99+".
  static constexpr int32_t drawMax = 99;
  // Seconds in which one point comes back.
  static constexpr int32_t oneTime = 7200;

  // Its children are the segments, as many as points can come back.
  engine::Handle<engine::Object> gauges;
  engine::Handle<engine::Label> timerText, staminaText;
  FIELDS(gauges, timerText, staminaText)

  // Shows that circle from now on.
  void StartTimer(int64_t circleId);
  void SetGauge(int32_t stamina);
  void SetStaminaNum(int32_t stamina);
  int64_t CurrentCircleId() const { return circleId_; }

private:
  engine::Routine<> CountDown();
  int32_t MostPoints() const { return int32_t(gauges->Children().size()); }
  void AddPoint();

  int64_t circleId_ = 0;
  int32_t keepStamina_ = 0;
  // When all points are back.
  base::DateTimeOffset time_;
  engine::Started<> timer_;
};

}
