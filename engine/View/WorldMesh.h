#pragma once

#include "engine/Draw/Mesh.h"
#include "engine/Files/Assets.h"
#include "engine/View/MaterialText.h"
#include "engine/View/Visible.h"

namespace engine {

// Triangles in the world that code has put together. There is no depth buffer: their order is that of the
// mesh.
class WorldMesh : public Visible {
public:
  std::shared_ptr<Sprite> sprite;
  std::shared_ptr<Material> material;
  Colour colour;
  BASE(Visible)
  FIELDS(sprite, material, colour)

  // For a change now; ask again for the next one.
  Mesh& Edit();
  const Mesh& GetMesh() const { return mesh_; }

  void Paint(Painter& painter) override;
  void OnFieldsWritten() override;

private:
  Mesh mesh_;
};

}
