#pragma once

#include "engine/Ui/MeshEffect.h"

namespace engine {

// Leans the graphic about the middle of its frame, as titles, names and ribbons do. To the right above 0.
class Lean : public MeshEffect {
public:
  float degrees = 6;
  FIELDS(degrees)

  void ModifyMesh(Mesh& mesh) override;
};

}
