#include "client/Ui/Tutorial/TutorialTarget.h"

#include "client/Ui/Dialogs/Dialog.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/Graphic.h"

namespace Vorn {

void TutorialPlace::Apply(engine::Object& frame) const {
  auto anchors = frame.Anchors();
  anchors.anchorMin = {anchorMin_x, anchorMin_y};
  anchors.anchorMax = {anchorMax_x, anchorMax_y};
  anchors.size = {size_x, size_y};
  anchors.offset = {position_x, position_y};
  frame.SetAnchors(anchors);
}

void TutorialTarget::OnStarted() {
  // The second click of a double click turns no page that nobody has read yet.
  targetButton->clicked.Add(Life(), [this, opensAt = engine::Loop::FrameNumber() + Dialog::ShutFrames] {
    if (engine::Loop::FrameNumber() >= opensAt) Click();
  });
}

void TutorialTarget::DisableRayCast() {
  if (auto* graphic = targetButton->Owner().Get<engine::Graphic>()) graphic->blocksTaps = false;
}

}
