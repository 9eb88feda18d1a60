/*
 * Builds a matrix from the object's place and scale and a rotation taken from either the camera or
 * the object itself.
 */
#include "engine/View/Upright.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

Mat4 Upright(const Object& object, const Object* eye) {
  constexpr float Facing = 0.99f;
  const Mat4& world = object.LocalToWorld();
  Quat rotation = eye ? eye->Rotation() : Quat(1, 0, 0, 0), own = object.Rotation();
  // Above 0.99 the two forward axes are within about 8 degrees, and the object's own roll is kept
  // too.
  if (glm::dot(rotation * Vec3(0, 0, 1), own * Vec3(0, 0, 1)) > Facing) rotation = own;
  Mat4 matrix = glm::translate(Mat4(1), Vec3(world[3])) * glm::mat4_cast(rotation);
  return glm::scale(matrix, Vec3(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), 1));
}

}
