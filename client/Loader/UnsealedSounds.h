#pragma once

// Downloaded sounds, as streams. A piece of music is opened in the middle of a frame and is too large to be
// unsealed there, so a scene has its sounds prepared while it is still covered. Each is handed out once;
// whoever asks again, or for another, has it unsealed on the spot.
//
// Sounds go by their ResourcePath. Any thread.

#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>

#include "base/Stream.h"

namespace Vorn {

class UnsealedSounds {
public:
  // Null when the file can't be unsealed. Both throw when it can't be read.
  static std::unique_ptr<base::Stream> Take(const std::string& name);
  static void Prepare(const std::string& name);
  // Drops what nobody has taken.
  static void Clear();

private:
  static inline std::mutex mutex_;
  static inline std::unordered_map<std::string, std::unique_ptr<base::Stream>> prepared_;
};

}
