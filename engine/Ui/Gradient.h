#pragma once

#include "engine/Ui/MeshEffect.h"

namespace engine {

// Colours that change from the graphic's upper edge to its lower one, or from left to right.
class Gradient : public MeshEffect {
public:
  Colour from, to;
  bool sideways = false;
  FIELDS(from, to, sideways)

  void ModifyMesh(Mesh& mesh) override;
};

}
