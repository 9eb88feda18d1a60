#pragma once

#include "engine/Ui/Graphic.h"

namespace Vorn {

// Dashes that run around the edge of a frame.
class DashedFrame : public engine::Graphic {
public:
  float width = 8, dash = 34, gap = 16;
  // Units a second.
  float speed = 60;
  BASE(Graphic)
  FIELDS(width, dash, gap, speed)

  void OnFrame() override { Changed(); }

protected:
  void Fill(engine::Mesh& mesh, const engine::Painter& painter) override;
};

}
