#pragma once

// The one object through which every screen plays music, effects and voices. The game is silent until the
// audio library stands.

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "client/Sound/SoundId.h"

namespace Vorn {

// A character and one of its lines.
using VoiceName = std::pair<int64_t, std::string>;

class SoundManager {
public:
  static SoundManager& Instance() {
    static SoundManager instance;
    return instance;
  }

  void PlayBgm(SoundId, bool /*loop*/, bool /*inheritPosition*/) {}
  void PlayBgm(const std::string& /*name*/, bool /*loop*/, bool /*inheritPosition*/) {}
  void StopBgm(float /*duration*/) {}

  void LoadSE(const std::vector<std::string>& /*names*/) {}
  void PlaySE(SoundId, bool /*loop*/, bool /*inheritPosition*/) {}
  void PlayOneShotSE(SoundId) {}

  void LoadVoice(int64_t /*characterId*/, const std::string& /*voiceName*/) {}
  void LoadVoice(const std::vector<VoiceName>&, const std::function<void()>& onLoadComplete) {
    if (onLoadComplete) onLoadComplete();
  }
  void PlayVoice(int64_t /*characterId*/, const std::string& /*voiceName*/, float /*volume*/,
                 float /*duration*/, bool /*loop*/) {}
  void UnLoadVoice(const std::vector<VoiceName>&) {}
  void StopVoice(int64_t /*characterId*/, const std::string& /*voiceName*/) {}
  void StopAllVoice() {}
};

}
