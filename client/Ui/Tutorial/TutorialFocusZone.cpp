#include "client/Ui/Tutorial/TutorialFocusZone.h"

namespace Vorn {

namespace {

// What stays free between the dashes and the edge of the screen.
constexpr float Margin = 12;

void PlacePair(engine::LineLayout& bands, engine::Vec2 size, engine::Vec2 place, float gap,
               engine::Vec2 band) {
  auto& frame = bands.Owner();
  frame.SetSize(size);
  frame.SetOffset(place);
  for (auto* child : frame.Children()) child->SetSize(band);
  bands.spacing = gap;
  bands.Changed();
}

}

void TutorialFocusZone::SetUp(const TutorialPlace& place) {
  SetActive(true);
  SwitchBlocker(false);
  Place(place);
}

void TutorialFocusZone::Place(const TutorialPlace& place) const {
  place.Apply(*focusZone);
  PlaceParts();
}

void TutorialFocusZone::OnFrame() {
  if (screen_ != Owner().Size()) PlaceParts();
  screen_ = Owner().Size();
}

void TutorialFocusZone::PlaceParts() const {
  engine::Vec2 all = Owner().Size(), zone = focusZone->Size(), at(focusZone->LocalPosition());
  PlacePair(*horizontal, {0, zone.y}, {at.x - all.x - zone.x / 2, at.y}, zone.x, {all.x, zone.y});
  PlacePair(*vertical, all, {0, zone.y + (all.y - zone.y) / 2 + at.y}, zone.y, all);
  engine::Vec2 edge = all / 2.f - Margin;
  frame->SetInsets({glm::max(-edge - (at - zone / 2.f), 0.f), glm::min(edge - (at + zone / 2.f), 0.f)});
}

void TutorialFocusZone::SetActive(bool active) {
  for (auto* part : Owner().Children()) {
    for (auto* inner : part->Children()) inner->SetActive(active);
  }
  Owner().SetActive(active);
}

void TutorialFocusZone::SwitchBlocker(bool blockerActive) {
  tapBlocker->SetActive(blockerActive);
  horizontal->Owner().SetActive(!blockerActive);
  vertical->Owner().SetActive(!blockerActive);
}

}
