#pragma once

// Layers by name. The theme gives each name its number: `layer-Model = 8`.

#include <string_view>

namespace engine {

class Object;

// A name of the theme, or a plain number. Throws std::invalid_argument for anything else.
int LayerNamed(std::string_view name);
// Puts an object and everything below it on a layer, hidden objects included.
void SetLayerOfTree(Object& root, int layer);
inline void SetLayerOfTree(Object& root, std::string_view name) { SetLayerOfTree(root, LayerNamed(name)); }

}
