#pragma once

#include "engine/Ui/MeshEffect.h"

namespace engine {

// Draws the graphic's shape once more in one colour, moved, below it.
class Shadow : public MeshEffect {
public:
  Colour effectColour = Colour::FromHex(0x17122B);
  Vec2 effectDistance{1, -1};
  // The shadow is as clear as the graphic.
  bool useGraphicAlpha = true;
  FIELDS(effectColour, effectDistance, useGraphicAlpha)

  void ModifyMesh(Mesh& mesh) override;

protected:
  // Turns the vertices from `start` up to `end` into a copy in that colour, moved by `offset`, and appends
  // them unchanged. So the next copy is made of the range that begins at `end`, and the graphic itself stays
  // on top.
  void AddCopy(std::vector<Vertex>& vertices, Colour32 colour, std::size_t start, std::size_t end,
               Vec2 offset) const;
};

}
