#pragma once

// Every scene shows the button of the circles' overlay, but for those that fill the screen with one thing.
// Their families say so:
//
//   CirclesButton::HideIn("Battle");

#include <set>
#include <string>

namespace Vorn {

class CirclesButton {
public:
  static void HideIn(const std::string& sceneName) { without_.insert(sceneName); }
  static bool IsShownIn(const std::string& sceneName) { return !without_.contains(sceneName); }

private:
  static inline std::set<std::string> without_;
};

}
