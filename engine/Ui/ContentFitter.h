#pragma once

#include "base/Enum.h"
#include "engine/Ui/Layout.h"

namespace engine {

ENUM(Fit, None, Least, Preferred)

// Gives its object the size that its content wishes for: a bubble around its text, the content of a list.
class ContentFitter : public Arranger {
public:
  Fit width = Fit::None, height = Fit::None;
  FIELDS(width, height)

  void Arrange(int axis) override;
  bool SizesItself() const override { return true; }
};

}
