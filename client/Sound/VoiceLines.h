#pragma once

#include <string>
#include <vector>

#include "client/Sound/SoundManager.h"

namespace Vorn {

// Lines that a screen has loaded for itself, of which it plays one at random. It unloads them when it goes.
class VoiceLines {
public:
  // Unloads those that it had.
  void Load(std::vector<VoiceName> lines);
  void Load(int64_t characterId, const std::vector<std::string>& names);
  void Unload();

  // Nothing without lines.
  void PlayAny();
  // Ends the line that was played last.
  void Stop() const;

  const std::vector<VoiceName>& Lines() const { return lines_; }

private:
  std::vector<VoiceName> lines_;
  VoiceName played_{0, ""};
};

}
