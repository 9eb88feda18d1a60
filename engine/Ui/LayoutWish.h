#pragma once

#include <algorithm>

namespace engine {

// What an element asks of the layout that it stands in, along one axis: 0 is the width, 1 the height. Room
// that is left when all have what they prefer goes to the flexible ones, in shares.
struct LayoutWish {
  float least = 0, preferred = 0, flexible = 0;

  static LayoutWish Largest(const LayoutWish& a, const LayoutWish& b) {
    return {std::max(a.least, b.least), std::max(a.preferred, b.preferred), std::max(a.flexible, b.flexible)};
  }
  bool operator==(const LayoutWish&) const = default;
};

}
