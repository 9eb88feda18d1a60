#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Vectors.h"

namespace engine {

class Bundle;

// What all figures share beside their clips (content/clips/stances.txt): the pose for each kind of weapon, to
// which the clips add their angles, and the loose parts that trail behind, such as hair.
struct Stances {
  struct Angle {
    std::string bone;
    float degrees = 0;
  };
  // A spring that is pushed against its own movement.
  struct Trail {
    std::string bone;
    // From the joint to the tip, at rest.
    Vec2 direction{0, 1};
    // Degrees for each unit a second, and the most degrees.
    float gain = 0, most = 0;
  };

  std::map<std::string, std::vector<Angle>, std::less<>> stances;
  std::vector<Trail> trails;

  // Throws std::invalid_argument with file and line.
  Stances(std::string_view text, const std::string& file);
  static std::shared_ptr<Stances> Of(Bundle& bundle);
};

}
