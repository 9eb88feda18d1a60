#pragma once

#include "engine/Draw/Mesh.h"
#include "engine/Files/Assets.h"
#include "engine/View/MaterialText.h"
#include "engine/View/Visible.h"

namespace engine {

// A picture in the world, around its own pivot. It lies in its object's plane.
class WorldSprite : public Visible {
public:
  std::shared_ptr<Sprite> sprite;
  std::shared_ptr<Material> material;
  Colour colour;
  // World units a pixel.
  float scale = 0.01f;
  bool flips = false;
  BASE(Visible)
  FIELDS(sprite, material, colour, scale, flips)

  // After members were changed by code.
  void Changed();

  void Paint(Painter& painter) override;
  void OnFieldsWritten() override { Changed(); }

private:
  Mesh mesh_;
  bool isStale_ = true;
};

}
