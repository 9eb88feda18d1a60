#pragma once

#include <algorithm>

#include "engine/Ui/Layout.h"

namespace Vorn {

// Scales a child that was drawn at one size to whatever size this object is given, texts included.
class ScaleToFit : public engine::Arranger {
public:
  engine::Handle<engine::Object> face;
  FIELDS(face)

  void Arrange(int) override {
    engine::Vec2 ratio = Owner().Size() / face->Size();
    float scale = std::max(std::min(ratio.x, ratio.y), 0.01f);
    if (face->LocalScale().x != scale) face->SetLocalScale({scale, scale, 1});
  }
};

}
