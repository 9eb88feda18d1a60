#pragma once

// How deep a scene lies in the back stack when it is entered from the bars, a menu or a banner. Its family
// registers that:
//
//   SceneDepths::Register("Gacha", 3);

#include <cstdint>
#include <optional>
#include <string>

namespace Vorn {

struct SceneDepths {
  static void Register(const std::string& sceneName, int32_t depth);
  // None for a scene whose family the program doesn't link.
  static std::optional<int32_t> Of(const std::string& sceneName);
};

}
