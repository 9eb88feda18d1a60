/*
 * Shears a mesh sideways: at 45 degrees a vertex 10 above the middle moves 10 to the right.
 */
#include "engine/Ui/Lean.h"

#include <cmath>

namespace engine {

void Lean::ModifyMesh(Mesh& mesh) {
  float middle = Owner().LocalRect().Centre().y, shift = std::tan(glm::radians(degrees));
  for (Vertex& vertex : mesh.Edit()) vertex.position.x += (vertex.position.y - middle) * shift;
}

}
