#pragma once

#include "engine/Ui/Layout.h"

namespace engine {

// Keeps its object's frame inside the part of the screen that nothing of the device covers (Stage::SafeArea).
// Its parent must cover the whole screen.
class SafeArea : public Arranger {
public:
  void Arrange(int axis) override;
  bool SizesItself() const override { return true; }
};

}
