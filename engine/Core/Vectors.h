#pragma once

// y points up, z into the screen, and a positive turn about z is counter-clockwise.

#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

// Red, green, blue and alpha from 0 to 1, not multiplied.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;

  static constexpr Colour FromHex(uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
  }
  constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Colour operator*(Colour other) const {
    return {r * other.r, g * other.g, b * other.b, a * other.a};
  }
  constexpr bool operator==(const Colour&) const = default;
};

struct Rect {
  Vec2 low{0, 0}, high{0, 0};

  Vec2 Size() const { return high - low; }
  Vec2 Centre() const { return (low + high) * 0.5f; }
  bool Contains(Vec2 point) const {
    return point.x >= low.x && point.y >= low.y && point.x < high.x && point.y < high.y;
  }
  bool operator==(const Rect&) const = default;
};

}
