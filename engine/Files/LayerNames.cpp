/*
 * Turns a layer's name or digits into its number and puts whole trees of objects on it.
 */
#include "engine/Files/LayerNames.h"

#include "engine/Core/Object.h"
#include "engine/Files/Theme.h"

namespace engine {

int LayerNamed(std::string_view name) {
  // A leading digit decides: such a name is never looked for in the theme.
  if (!name.empty() && name[0] >= '0' && name[0] <= '9') return int(ReadNumber(name));
  const std::string* number = Theme::Find("layer-" + std::string(name));
  if (!number) throw std::invalid_argument("no such layer: " + std::string(name));
  return int(ReadNumber(*number));
}

void SetLayerOfTree(Object& root, int layer) {
  root.Walk(true, [layer](Object& object) { object.layer = layer; });
  Object::NoteChange();
}

}
