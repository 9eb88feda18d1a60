#pragma once

#include <algorithm>

#include "engine/Core/Object.h"

namespace Vorn {

// Grows with its parent so that a picture drawn for 1080 by 1920 covers screens of every shape.
class Backdrop : public engine::Component {
public:
  void OnCreated() override { OnLate(); }
  void OnLate() override {
    if (!Owner().Parent()) return;
    auto screen = Owner().Parent()->Size();
    float scale = std::max({screen.x / 1080, screen.y / 1920, 0.01f});
    if (Owner().LocalScale().x != scale) Owner().SetLocalScale({scale, scale, 1});
  }
};

}
