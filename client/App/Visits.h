#pragma once

// Which screens a player has opened: scenes, screens of the communication overlay, and dialogs by the
// components of their frame and body.

#include <set>
#include <string>
#include <vector>

namespace Vorn {

class Visits {
public:
  // Takes down what is open now.
  void Note();
  // What has never been open: "Scene Shop", "Overlay DMChat", "Dialog SkinFilter".
  std::vector<std::string> Missed() const;

private:
  std::set<std::string> seen_;
};

}
