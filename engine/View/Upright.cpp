#include "engine/View/Upright.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/View/Camera.h"
#include "engine/View/Painter.h"

namespace engine {

Mat4 Upright(const Object& object, const Painter& painter) {
  const Mat4& world = object.LocalToWorld();
  if (!painter.camera) return world;
  Mat4 matrix = glm::translate(Mat4(1), Vec3(world[3])) * glm::mat4_cast(painter.camera->Owner().Rotation());
  return glm::scale(matrix, Vec3(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), 1));
}

}
