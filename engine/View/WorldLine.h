#pragma once

#include <vector>

#include "engine/Draw/Mesh.h"
#include "engine/View/MaterialText.h"
#include "engine/View/Visible.h"

namespace engine {

// A soft line through points of the world; width and colour change evenly from its start to its end.
class WorldLine : public Visible {
public:
  float startWidth = 0.1f, endWidth = 0.1f;
  Colour startColour, endColour;
  std::shared_ptr<Material> material;
  // Points are counted from the object instead of the world's middle.
  bool isLocal = false;
  BASE(Visible)
  FIELDS(startWidth, endWidth, startColour, endColour, material, isLocal)

  void SetPoints(std::vector<Vec3> points);
  const std::vector<Vec3>& Points() const { return points_; }
  // After members were changed by code.
  void Changed();

  void Paint(Painter& painter) override;
  void OnFieldsWritten() override { Changed(); }

private:
  std::vector<Vec3> points_;
  Mesh mesh_;
};

}
