#include "client/Ui/Tutorial/DashedFrame.h"

#include <cmath>

#include "engine/Core/Loop.h"

namespace Vorn {

void DashedFrame::Fill(engine::Mesh& mesh, const engine::Painter&) {
  engine::Rect frame = Owner().LocalRect();
  engine::Vec2 corners[] = {frame.low, {frame.low.x, frame.high.y}, frame.high, {frame.high.x, frame.low.y}};
  float step = dash + gap;
  // Where the present side begins, counted along the whole way round.
  float start = 0;
  for (int side = 0; side < 4; ++side) {
    engine::Vec2 from = corners[side], way = corners[(side + 1) % 4] - from;
    float length = glm::length(way);
    way /= std::max(length, 1.f);
    float first = std::fmod(float(std::fmod(engine::Loop::Time() * speed, step)) - start, step) - step;
    for (float at = first; at < length; at += step) {
      // Sides overlap in the corners.
      float low = std::clamp(at, 0.f, length), high = std::clamp(at + dash, 0.f, length);
      if (low >= high) continue;
      engine::Vec2 a = from + way * low, b = from + way * high;
      engine::Vec2 half(width / 2);
      mesh.AddQuad({glm::min(a, b) - half, glm::max(a, b) + half}, {});
    }
    start += length;
  }
}

}
