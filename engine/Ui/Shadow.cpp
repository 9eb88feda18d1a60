/*
 * Puts a recoloured, moved copy of a mesh below it, by changing the vertices in place and
 * appending the originals, which are drawn later.
 */
#include "engine/Ui/Shadow.h"

namespace engine {

void Shadow::ModifyMesh(Mesh& mesh) {
  auto& vertices = mesh.Edit();
  AddCopy(vertices, effectColour, 0, vertices.size(), effectDistance);
}

void Shadow::AddCopy(std::vector<Vertex>& vertices, Colour32 colour, std::size_t start, std::size_t end,
                     Vec2 offset) const {
  vertices.reserve(vertices.size() + end - start);
  for (std::size_t i = start; i < end; ++i) {
    vertices.push_back(vertices[i]);
    Vertex& copy = vertices[i];
    copy.position += Vec3(offset, 0);
    // A shadow alpha of 200 on a vertex of 128 gives 200 * 128 / 255 = 100.
    uint8_t alpha = useGraphicAlpha ? uint8_t(colour.a * copy.colour.a / 255) : colour.a;
    copy.colour = {colour.r, colour.g, colour.b, alpha};
  }
}

}
