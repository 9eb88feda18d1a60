/*
 * Draws a circle's stamina from what CircleStamina reports. StartTimer picks the circle and draws
 * it at once, and OnFrame then repeats the same drawing, so number, segments and countdown come
 * from one reading.
 */
#include "client/Common/Gauges/StaminaGauge.h"

#include "base/Format.h"
#include "client/Api/Circles/CircleStamina.h"
#include "client/Common/Gauges/ColorCode.h"

namespace Vorn {

void StaminaGauge::StartTimer(int64_t circleId) {
  // ShowCircle changes only the timer's text, so a hidden timer has to be switched on here.
  timerText->Owner().SetActive(true);
  circleId_ = circleId;
  ShowCircle();
}

void StaminaGauge::ShowCircle() {
  // While the header lacks the circle, the gauge keeps what it shows.
  auto stamina = circleId_ ? CircleStamina::In(circleId_) : std::nullopt;
  if (!stamina) return;
  SetGauge(stamina->points);
  SetStaminaNum(stamina->points);
  // Without a time until the next point the text is emptied, but the label stays active.
  timerText->SetText(stamina->untilNext ? base::Format("{0:hh\\:mm\\:ss}", *stamina->untilNext) : "");
}

void StaminaGauge::SetGauge(int32_t stamina) {
  using Kind = ColorCode::ColorKind;
  auto& segments = gauges->Children();
  for (int32_t i = 0; i < int32_t(segments.size()); ++i) {
    // At 7 points the first seven segments are pink and the rest black. From maxStamina on, all of
    // them turn purple.
    auto kind = stamina >= maxStamina ? Kind::stamina_Purple
                : i < stamina         ? Kind::stamina_Pink
                                      : Kind::stamina_Black;
    segments[std::size_t(i)]->Get<engine::Image>()->SetColour(ColorCode::GetColor(kind));
  }
}

void StaminaGauge::SetStaminaNum(int32_t stamina) {
  staminaText->SetText(stamina > drawMax ? std::to_string(drawMax) + "+" : std::to_string(stamina));
}

}
