#pragma once

#include <cstdint>
#include <string>

namespace Vorn {

// The screens that can be reached from everywhere. One that the program doesn't have is never asked for: its
// buttons stand there and don't answer.
struct ToSceneController {
  static bool Exists(const std::string& name);
  // Nothing happens when that scene stands already.
  static void GoTo(const std::string& name, int32_t depth);
  // The same by the words that the server uses; other words lead nowhere.
  static void CheckToScene(const std::string& sceneName);
};

}
