#pragma once

// Runs a story from its first line to its last without a screen, and notes the files that it needs and the
// lines that fail. The story scene fetches those files before it begins; the packer makes and checks them.

#include <string>
#include <string_view>
#include <vector>

namespace Vorn::Adv {

struct Rehearsal {
  struct Use {
    int32_t line = 0;
    std::string name;
  };
  struct Look {
    int32_t line = 0;
    std::string name, direction, face;
  };

  static Rehearsal Of(std::string_view script);

  // In the script's order, as often as they are used.
  std::vector<Use> backgrounds, music, effects;
  // Who speaks or changes their face without being on the stage.
  std::vector<Use> absent;
  std::vector<Look> looks;
  // With their messages: all that validation finds, or else the command that aborts the story.
  std::vector<Use> errors;
};

}
