#pragma once

#include "engine/Core/Loop.h"

namespace Vorn {

// Shows the object's children one after another, as the lamps of a traffic light.
class TakesTurns : public engine::Component {
public:
  float seconds = 0.4f;
  FIELDS(seconds)

  void OnEnabled() override { begun_ = engine::Loop::RealTime(); }
  void OnFrame() override {
    auto& children = Owner().Children();
    if (children.empty()) return;
    auto turn = std::size_t((engine::Loop::RealTime() - begun_) / seconds) % children.size();
    for (std::size_t i = 0; i < children.size(); ++i) children[i]->SetActive(i == turn);
  }

private:
  double begun_ = 0;
};

}
