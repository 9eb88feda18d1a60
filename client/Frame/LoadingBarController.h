#pragma once

// A bar of segments with a number above it, in percent. It fades in and out.

#include "engine/Core/Object.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class LoadingBarController : public engine::Component {
public:
  float Progress() const { return progress_; }
  // Kept between 0 and 100.
  void SetProgress(float percent);
  // Shows the bar, from the beginning of its animation.
  void Open();
  // Plays the end of it, after which the bar hides.
  void Complete();

  bool ShowNumber = true;
  bool DisableAutomatically = true;
  engine::Handle<engine::Object> numberRoot;
  engine::Handle<engine::Label> number;
  // Its children are the segments.
  engine::Handle<engine::Object> barParts;
  engine::Handle<engine::CanvasGroup> group;
  FIELDS(ShowNumber, DisableAutomatically, numberRoot, number, barParts, group)

  // `num` with so many decimals, the rest cut off.
  static float RoundDown(float num, uint32_t digits);

  void OnFrame() override;

private:
  engine::Tween Fade(float alpha);
  void OnDisableAutomatically();

  float progress_ = 0;
  engine::Tween fading_;
};

}
