#pragma once

// A circle's stamina: one segment a point, the number, and the time until the next point comes back. It goes
// by the header that the server last sent, which it looks at once a frame, and counts on by itself, a point
// every two hours, while it is seen.

#include "base/Time.h"
#include "core/Shared/Services/HeaderService.h"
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

  void OnFrame() override;

private:
  // Null when the header doesn't have that circle.
  static const VORN::CircleStaminaInfo* Find(int64_t circleId);
  // Whether the server has said something new about it.
  bool IsNew(const VORN::CircleStaminaInfo& info) const {
    return info.Stamina != sentStamina_ || info.FullRecoverAt != time_;
  }
  engine::Routine<> CountDown();
  int32_t MostPoints() const { return int32_t(gauges->Children().size()); }
  void AddPoint();

  int64_t circleId_ = 0;
  // As the server sent it, and counted on from there.
  int32_t sentStamina_ = 0, keepStamina_ = 0;
  // When all points are back.
  base::DateTimeOffset time_;
  engine::Started<> timer_;
};

}
