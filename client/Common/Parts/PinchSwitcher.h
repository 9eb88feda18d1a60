#pragma once

#include "engine/Motion/Animator.h"

namespace Vorn {

// Flips an animator between its two strengths.
class PinchSwitcher : public engine::Component {
public:
  engine::Handle<engine::Animator> animator;
  FIELDS(animator)

  void Switch() {
    if (animator) animator->SetNumber("strength", animator->GetNumber("strength") == 0 ? 1 : 0);
  }
  OPERATIONS(Switch)
};

}
