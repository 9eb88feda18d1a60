/*
 * Holds a list of points and makes the line's triangles anew at each painting, because their shape
 * depends on the camera that looks. Changing the points builds nothing yet; it only notes the
 * change.
 */
#include "engine/View/WorldLine.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/Core/Object.h"
#include "engine/Draw/Shapes.h"
#include "engine/View/Camera.h"
#include "engine/View/Painter.h"

namespace engine {

void WorldLine::SetPoints(std::vector<Vec3> points) {
  points_ = std::move(points);
  Changed();
}

void WorldLine::Changed() { Object::NoteChange(); }

// The line's width always faces the camera, so it is made in the camera's space.
void WorldLine::Paint(Painter& painter) {
  Mat4 space(1);
  if (painter.camera) {
    Object& eye = painter.camera->Owner();
    space = glm::translate(Mat4(1), eye.Position()) * glm::mat4_cast(eye.Rotation());
  }
  // Brings the points into the camera's space, local ones through their object's matrix first.
  // Drawing the mesh with `space` undoes the inverse. Without a camera `space` stays the identity.
  Mat4 way = glm::inverse(space) * (isLocal ? Owner().LocalToWorld() : Mat4(1));
  std::vector<Vec3> seen;
  for (Vec3 point : points_) seen.emplace_back(way * Vec4(point, 1));
  mesh_.Clear();
  AddLine(mesh_, seen, startWidth, endWidth, startColour, endColour);
  painter.Add({.mesh = &mesh_, .matrix = space, .texture = SoftLine(), .material = material});
}

}
