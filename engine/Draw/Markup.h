#pragma once

#include <optional>
#include <string_view>

#include "engine/Draw/Mesh.h"

namespace engine {

// A tag in a text: <b>, <i>, <size=40>, <color=#FF5A3C>, <material=…> and their closing forms. Materials are
// known, so that they aren't shown, but change nothing.
struct Tag {
  enum class Kind { Bold, Italic, Size, Colour, Material };
  Kind kind;
  bool closes = false;
  // Characters from "<" to ">".
  std::size_t length = 0;
  float size = 0;
  Colour32 colour;

  // The tag at the beginning of the text, none if there is no such or its value makes no sense.
  static std::optional<Tag> Read(std::u32string_view text);
};

// "#RGB", "#RRGGBB", "#RRGGBBAA" or one of the usual names.
std::optional<Colour32> ReadTagColour(std::string_view text);

}
