#pragma once

// Shows which part of a longer whole is seen, and moves it when its grip is dragged.

#include "engine/Core/Object.h"
#include "engine/Input/Handlers.h"

namespace engine {

class Scrollbar : public Component, public TakesPresses, public TakesDrags {
public:
  Handle<Object> grip;
  bool isUpright = true;
  FIELDS(grip, isUpright)

  // Where the seen part lies between the low end, 0, and the high one, 1; and its share of the whole.
  void Show(float place, float share);
  // A finger wants the seen part there.
  base::Event<float> moved;

  void OnPress(const Touch& touch) override;
  void OnDrag(const Touch& touch) override { Follow(touch); }

private:
  void Follow(const Touch& touch);
  float At(const Touch& touch) const;
  float place_ = -1, share_ = -1;
  // From the grip's lower end to the finger.
  float held_ = 0;
};

}
