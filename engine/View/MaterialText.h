#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/Core/FieldText.h"
#include "engine/Draw/Material.h"

namespace engine {

// A material in a template is the path of its text, without ".txt". All who name it share it:
//
//   shader = Unified
//   blend = Add
//   _DissolveThreshold = 0.3
//   _PixelationSteps = 16 16
//   on = _DISSOLVE_ON
//   texture _Noise = effects/noise
//
// Throws std::invalid_argument with the line that can't be read.
std::shared_ptr<Material> ReadMaterial(std::string_view text, const std::string& file, Bundle& bundle);

template <> struct FieldText<std::shared_ptr<Material>> {
  static void Read(std::shared_ptr<Material>& value, std::string_view text, const FieldContext& context);
};

}
