#pragma once

#include <cstdint>
#include <string_view>

#include "engine/Core/FieldText.h"

namespace engine {

// Which layers a camera sees; Object::layer is one of 32. In templates "all" or their names: "Default,Model".
struct Layers {
  uint32_t bits = ~uint32_t(0);

  bool Has(int layer) const { return bits >> (layer & 31) & 1; }
  static Layers Only(int layer) { return {uint32_t(1) << (layer & 31)}; }
  bool operator==(const Layers&) const = default;
};

template <> struct FieldText<Layers> {
  static void Read(Layers& value, std::string_view text, const FieldContext&);
};

}
