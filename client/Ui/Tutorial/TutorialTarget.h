#pragma once

#include "base/Event.h"
#include "base/Text.h"
#include "engine/Controls/Button.h"

namespace Vorn {

// Where frames of the tutorial lie, in the units and anchors of its canvas: how large, how far from the
// anchors, and the anchors as fractions of the screen.
struct TutorialPlace {
  float size_x = 0, size_y = 0, position_x = 0, position_y = 0;
  float anchorMin_x = 0.5f, anchorMin_y = 0.5f, anchorMax_x = 0.5f, anchorMax_y = 0.5f;

  bool operator==(const TutorialPlace&) const = default;
  void Apply(engine::Object& frame) const;
};

// What the player taps to go on with a lesson.
class TutorialTarget : public engine::Component {
public:
  engine::Handle<engine::Button> targetButton;
  FIELDS(targetButton)

  base::Event<> OnClick;
  // As the tap does.
  void Click() { OnClick(); }
  OPERATIONS(Click)

  virtual void SetTutorialMessage(const base::Text& /*message*/, bool /*tapObjActive*/) {}
  void DeactivateTargetButton() { targetButton->Owner().SetActive(false); }
  // Taps go through to what lies below.
  void DisableRayCast();
  void SetUpFocusTarget(const TutorialPlace& place) { place.Apply(Owner()); }

  void OnStarted() override;
};

}
