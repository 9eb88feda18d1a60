#pragma once

#include "engine/Core/Object.h"

namespace Vorn {

// The rays behind a reward that was just obtained. They turn while they are shown.
class GetEffect : public engine::Component {
public:
  void OnFrame() override {
    constexpr float DegreesAFrame = 0.8f;
    Owner().SetLocalAngles({0, 0, angle_ -= DegreesAFrame});
  }

private:
  float angle_ = 0;
};

}
