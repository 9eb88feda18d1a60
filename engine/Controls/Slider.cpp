#include "engine/Controls/Slider.h"

#include <cmath>

#include <fmt/format.h>

#include "engine/Controls/Button.h"
#include "engine/Ui/Canvas.h"

namespace engine {

void Slider::SetValue(float number) {
  if (!Change(number)) return;
  Handle<Slider> self = this;
  changed(value);
  if (self.Lives() && !calls.empty()) CallUpwards(Owner(), calls, fmt::format("{}", value));
}

void Slider::SetSilently(float number) { Change(number); }

void Slider::SetRange(float low, float high) {
  least = low, most = std::max(low, high);
  SetValue(value);
  ShowValue();
}

bool Slider::Change(float number) {
  if (!std::isfinite(number)) return false;
  if (isWhole) number = std::round(number);
  number = std::clamp(number, least, most);
  if (number == value) return false;
  value = number;
  ShowValue();
  return true;
}

void Slider::OnPress(const Touch& touch) {
  Selectable::OnPress(touch);
  Follow(touch);
}

void Slider::OnDrag(const Touch& touch) { Follow(touch); }

void Slider::Follow(const Touch& touch) {
  const Canvas* canvas = Canvas::Of(Owner());
  if (!canvas || !Answers()) return;
  Rect bar = Owner().LocalRect();
  Vec2 share = (canvas->ToLocal(touch.place, Owner()) - bar.low) / glm::max(bar.Size(), Vec2(1));
  SetValue(least + (most - least) * std::clamp(share[isUpright], 0.f, 1.f));
}

void Slider::OnFieldsWritten() {
  Selectable::OnFieldsWritten();
  most = std::max(least, most);
  value = std::clamp(value, least, most);
  ShowValue();
}

void Slider::ShowValue() {
  float share = most > least ? (value - least) / (most - least) : 0;
  auto put = [&](Handle<Object>& part, float low) {
    if (!part.Lives()) return;
    Anchoring place = part->Anchors();
    place.anchorMin[isUpright] = low, place.anchorMax[isUpright] = share;
    place.offset[isUpright] = 0;
    part->SetAnchors(place);
  };
  put(fill, 0);
  put(grip, share);
}

}
