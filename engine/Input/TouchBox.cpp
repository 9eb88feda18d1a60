#include "engine/Input/TouchBox.h"

#include <algorithm>

namespace engine {

float TouchBox::Meets(Vec3 from, Vec3 to) const {
  Vec3 start = Owner().ToLocal(from) - centre, way = Owner().ToLocal(to) - centre - start;
  float enter = 0, leave = 1;
  for (int axis = 0; axis < 3; ++axis) {
    float half = size[axis] / 2;
    if (way[axis] == 0) {
      if (std::abs(start[axis]) > half) return -1;
      continue;
    }
    float one = (-half - start[axis]) / way[axis], other = (half - start[axis]) / way[axis];
    enter = std::max(enter, std::min(one, other));
    leave = std::min(leave, std::max(one, other));
  }
  return enter <= leave ? enter : -1;
}

}
