#pragma once

#include <cmath>
#include <cstdint>

namespace Battle {

// A zone by its column and row. Up is towards larger y, right towards larger x.
struct Coord {
  int32_t x = 0, y = 0;
  bool operator==(const Coord&) const = default;
};

// A point of the field. A zone is one unit wide, so the middle of (2, 3) is 2.5, 3.5.
struct Vector2 {
  float x = 0, y = 0;

  Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
  Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
  Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
  // Roots are exact on every machine; angles are not, which is why directions are found by comparison.
  float Length() const { return std::sqrt(x * x + y * y); }
};

}
