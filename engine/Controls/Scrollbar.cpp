#include "engine/Controls/Scrollbar.h"

#include <algorithm>

#include "engine/Ui/Canvas.h"

namespace engine {

void Scrollbar::Show(float place, float share) {
  if (place == place_ && share == share_) return;
  place_ = place, share_ = share;
  if (!grip.Lives()) return;
  Anchoring frame = grip->Anchors();
  frame.anchorMin[isUpright] = place * (1 - share);
  frame.anchorMax[isUpright] = frame.anchorMin[isUpright] + share;
  frame.offset[isUpright] = frame.size[isUpright] = 0;
  grip->SetAnchors(frame);
}

float Scrollbar::At(const Touch& touch) const {
  const Canvas* canvas = Canvas::Of(Owner());
  if (!canvas) return 0;
  Rect bar = Owner().LocalRect();
  return ((canvas->ToLocal(touch.place, Owner()) - bar.low) / glm::max(bar.Size(), Vec2(1)))[isUpright];
}

void Scrollbar::OnPress(const Touch& touch) {
  float low = place_ * (1 - share_), at = At(touch);
  bool isOnGrip = at >= low && at <= low + share_;
  held_ = isOnGrip ? at - low : share_ / 2;
  if (!isOnGrip) Follow(touch);
}

void Scrollbar::Follow(const Touch& touch) {
  if (share_ < 1) moved(std::clamp((At(touch) - held_) / (1 - share_), 0.f, 1.f));
}

}
