#pragma once

// Small helpers of the effect components.

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "engine/Core/Object.h"
#include "engine/Motion/Curve.h"

namespace CommonEffectScripts {

struct Util {
  template <class T> static T ClampMin(T value, T min) { return value < min ? min : value; }
  template <class T> static T ClampMax(T value, T max) { return value <= max ? value : max; }

  // Moves the time of every key into 0 to 1.
  static std::vector<engine::Curve::Key>& ClampKeyTimes01(std::vector<engine::Curve::Key>& keys) {
    for (auto& key : keys) key.time = std::clamp(key.time, 0.0f, 1.0f);
    return keys;
  }
};

struct Extensions {
  // Consecutive groups of `chunkSize` elements, as a view of `source`; the last may be shorter.
  template <std::ranges::random_access_range Source> static auto Chunk(Source& source, int chunkSize) {
    if (chunkSize < 1) throw std::invalid_argument("Chunk size must be greater than 0. (chunkSize)");
    std::ptrdiff_t size = std::ssize(source), groups = (size + chunkSize - 1) / chunkSize;
    auto group = [first = std::begin(source), size, chunkSize](std::ptrdiff_t index) {
      return std::ranges::subrange(first + index * chunkSize,
                                   first + std::min((index + 1) * chunkSize, size));
    };
    return std::views::iota(std::ptrdiff_t(0), groups) | std::views::transform(group);
  }

  // `selector` of each direct child, as a view that follows the children.
  template <class Selector> static auto Select(const engine::Object& parent, Selector selector) {
    return parent.Children() |
           std::views::transform([selector](engine::Object* child) { return selector(*child); });
  }

  template <class T> static bool HasComponent(const engine::Object& object) { return object.Get<T>(); }
  static void Destroy(engine::Object& object) { object.Destroy(); }
};

}
