/*
 * Multiplies each vertex's colour by a blend chosen by its place in the frame.
 */
#include "engine/Ui/Gradient.h"

namespace engine {

void Gradient::ModifyMesh(Mesh& mesh) {
  Rect frame = Owner().LocalRect();
  // Keeps an empty frame from dividing by zero.
  Vec2 size = glm::max(frame.Size(), Vec2(1e-6f));
  for (Vertex& vertex : mesh.Edit()) {
    Vec2 place = (Vec2(vertex.position) - frame.low) / size;
    // The upper edge has rate 0, thus `from`.
    float rate = glm::clamp(sideways ? place.x : 1 - place.y, 0.0f, 1.0f);
    Colour blend{glm::mix(from.r, to.r, rate), glm::mix(from.g, to.g, rate), glm::mix(from.b, to.b, rate),
                 glm::mix(from.a, to.a, rate)};
    vertex.colour = Colour(vertex.colour) * blend;
  }
}

}
