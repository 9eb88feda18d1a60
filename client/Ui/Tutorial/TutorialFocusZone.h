#pragma once

#include "client/Ui/Tutorial/TutorialTarget.h"
#include "engine/Ui/LayoutGroup.h"

namespace Vorn {

// Darkens the screen but for one rectangle. Two bands lie left and right of it, two above and below; each is
// as large as the whole layer, so that no screen shows an end of them.
class TutorialFocusZone : public engine::Component {
public:
  engine::Handle<engine::Object> focusZone, frame, tapBlocker;
  engine::Handle<engine::LineLayout> horizontal, vertical;
  FIELDS(focusZone, frame, tapBlocker, horizontal, vertical)

  void SetUp(const TutorialPlace& place);
  // Moves the rectangle; what is hidden stays so.
  void Place(const TutorialPlace& place) const;
  // Shows or hides all that the layer is made of, and the layer with it.
  void SetActive(bool active);
  // Keeps taps from the whole layer, in place of the bands.
  void SwitchBlocker(bool blockerActive);

  // The bands follow the rectangle when the screen changes its shape.
  void OnFrame() override;

private:
  void PlaceParts() const;

  engine::Vec2 screen_{0, 0};
};

}
