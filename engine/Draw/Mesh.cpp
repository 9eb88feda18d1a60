/*
 * Keeps a list of triangle corners and a stamp that tells when it changed. Changes go through
 * Edit, which takes a new number from a counter shared by all meshes, and Bounds measures again
 * only when the stamp differs from the one it measured last.
 */
#include "engine/Draw/Mesh.h"

#include <glm/common.hpp>

namespace engine {

std::vector<Vertex>& Mesh::Edit() {
  static uint64_t last = 0;
  stamp_ = ++last;
  return vertices_;
}

void Mesh::Clear() {
  Edit().clear();
  pixelsPerUnit = texelsPerUnit = 0;
}

void Mesh::AddQuad(Rect place, Rect uv, Colour32 colour) {
  AddQuad({{place.low, 0}, uv.low, colour}, {{place.low.x, place.high.y, 0}, {uv.low.x, uv.high.y}, colour},
          {{place.high, 0}, uv.high, colour},
          {{place.high.x, place.low.y, 0}, {uv.high.x, uv.low.y}, colour});
}

void Mesh::AddQuad(const Vertex& lowerLeft, const Vertex& upperLeft, const Vertex& upperRight,
                   const Vertex& lowerRight) {
  auto& list = Edit();
  list.insert(list.end(), {lowerLeft, upperLeft, upperRight, upperRight, lowerRight, lowerLeft});
}

const Mesh::Extent& Mesh::Bounds() const {
  if (measured_ == stamp_) return extent_;
  measured_ = stamp_;
  extent_ = {};
  if (vertices_.empty()) return extent_;
  // Starting from zero instead would count the origin in: a mesh from x 5 to 9 would measure 0 to
  // 9.
  extent_ = {vertices_[0].position, vertices_[0].position, {vertices_[0].uv, vertices_[0].uv}};
  for (const Vertex& vertex : vertices_) {
    extent_.low = glm::min(extent_.low, vertex.position);
    extent_.high = glm::max(extent_.high, vertex.position);
    extent_.uv.low = glm::min(extent_.uv.low, vertex.uv);
    extent_.uv.high = glm::max(extent_.uv.high, vertex.uv);
  }
  return extent_;
}

}
