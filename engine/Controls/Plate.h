#pragma once

// How a control's picture follows it. Pressed, its face sinks onto the drop edge with all that stands on it,
// while the edge stays where it is. Switched off, all of it turns grey.

#include <vector>

#include "engine/Motion/Tween.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/MeshEffect.h"

namespace engine {

class Plate : public MeshEffect {
public:
  // How far the face sinks.
  float sinks = 9;
  // The picture while it is switched off; none leaves the sprite as it is.
  std::shared_ptr<Sprite> grey;
  // What the image shows otherwise; taken from it unless a template says so.
  std::shared_ptr<Sprite> normal;
  FIELDS(sinks, grey, normal)

  // Called by the control.
  void Show(bool isPressed, bool isOn, bool atOnce);

  void ModifyMesh(Mesh& mesh) override;

private:
  struct Moved {
    Handle<Object> part;
    Vec2 rest, sunk;
  };

  void Sink(float depth);
  void ShowOff(bool isOff);

  float depth_ = 0, aim_ = 0;
  Tween sinking_;
  std::vector<Moved> moved_;
};

}
