#pragma once

#include <vector>

#include "client/Common/Icons/IconBase.h"
#include "core/Battle/Pieces/Piece.h"

namespace Vorn {

// The sign of a unit's class (parts/class-icon).
class ClassIcon : public IconBase {
public:
  using ClassType = Battle::Piece::ClassType;

  // By class.
  std::vector<std::shared_ptr<engine::Sprite>> classSprites;
  // The sprites are painted in their row's colour already, and take no tint.
  bool hasColouredSprites = false;
  BASE(IconBase)
  FIELDS(classSprites, hasColouredSprites)

  void SetClass(ClassType type, bool setColor);
  void SetImageColor(ClassType type);

  void OnCreated() override { SetAttribute(IconAttribute::Image); }
};

}
