#pragma once

#include <functional>

#include "engine/Ui/Image.h"

namespace Vorn {

// How far the player is on the way to the next rank (parts/exp-bar).
class PlayerExpBar : public engine::Component {
public:
  engine::Handle<engine::Image> maskGauge;
  FIELDS(maskGauge)

  // The total experience. An amount that belongs to no rank leaves the bar as it is.
  void SetGauge(int64_t exp);
  void SetGauge(int64_t beforeExp, int64_t addExp) { SetGauge(beforeExp + addExp); }
  // Moves one point a frame and reports each rank that it reaches.
  void PlayGaugeAnimation(int64_t beforeExp, int64_t addExp, std::function<void(int32_t rank)> onRankup,
                          std::function<void()> onComplete);

  void OnDestroyed() override;

private:
  engine::Routine<> Animate(int64_t exp, int64_t endExp, std::function<void(int32_t)> onRankup,
                            std::function<void()> onComplete);

  engine::Started<> gaugeAnimation_;
  bool isSounding_ = false;
};

}
