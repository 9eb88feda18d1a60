#pragma once

#include "engine/Core/Object.h"

namespace engine {

// Lets touches reach an object in the world: a box around it, in its local units.
class TouchBox : public Component {
public:
  Vec3 centre{0, 0, 0}, size{1, 1, 1};
  FIELDS(centre, size)

  // How far along the way from one point to another (from 0 to 1) the box is met; below 0 when it is missed.
  float Meets(Vec3 from, Vec3 to) const;
};

}
