#pragma once

#include "engine/View/Stage.h"

namespace Vorn {

// Holds its object's anchors at the part of the screen that no camera hole or rounded corner covers; what the
// object is drawn larger or smaller than those stays.
class SafeAreaAdjuster : public engine::Component {
public:
  void OnCreated() override { Adjust(Owner().Anchors()); }

protected:
  void Adjust(engine::Anchoring frame) {
    engine::Rect area = engine::Stage::SafeArea();
    frame.anchorMin = area.low, frame.anchorMax = area.high;
    Owner().SetAnchors(frame);
  }
};

// Covers exactly that part.
class SafeAreaPadding : public SafeAreaAdjuster {
public:
  void OnCreated() override {}
  void OnStarted() override {
    engine::Anchoring frame = Owner().Anchors();
    frame.offset = frame.size = {0, 0};
    Adjust(frame);
  }
};

}
