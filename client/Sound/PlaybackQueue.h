#pragma once

// The pool of a group's one-shots: those that sound, and finished ones that wait to be bound to another
// media. Both are kept apart by their number of channels, since a playback is rebound within its kind.

#include <array>
#include <functional>
#include <mutex>
#include <string_view>
#include <vector>

#include "core/VoskAudio/AudioStream.h"
#include "core/VoskAudio/Playback.h"

namespace Vorn {

using PlaybackPtr = std::shared_ptr<VoskAudio::Playback>;
using MediaPtr = std::shared_ptr<VoskAudio::Media>;
using EnumPlaybacksDelegaty = std::function<void(std::string_view kind, const PlaybackPtr&)>;

class VoskuAudioManager;

class PlaybackQueue {
public:
  // Together they would only be noise.
  static constexpr std::size_t MaxPlaybacks = 32;

  explicit PlaybackQueue(VoskuAudioManager& manager) : manager_(manager) {}

  // How many sound, and whether one more may.
  std::size_t Count() const;
  bool CanCreatePlayback() const { return Count() < MaxPlaybacks; }

  void AddPlayback(const PlaybackPtr& playback);
  void AddFreeQueue(const PlaybackPtr& playback);
  // A waiting playback, bound to the media and busy from now on; null without one.
  PlaybackPtr RequestPlayback(const MediaPtr& media);
  // Where none waits, the one that has sounded longest.
  PlaybackPtr RequestPlaybackForce(const MediaPtr& media);
  // What sounds no more waits from now on.
  void ProcessQueue();
  // Keeps so many waiting ones of each kind and hands over the others, to be disposed.
  std::vector<PlaybackPtr> Trim(int32_t factor);
  // Forgets them all without stopping any.
  void ClearQueue();
  void EnumPlaybacks(const EnumPlaybacksDelegaty& delegaty) const;

private:
  // Of no known channels (or more than two), mono and stereo.
  static constexpr std::size_t MAX_CHANNEL = 3;
  using Lists = std::array<std::vector<PlaybackPtr>, MAX_CHANNEL>;

  static std::size_t Slot(int32_t channels) {
    return channels > 0 && channels < int32_t(MAX_CHANNEL) ? std::size_t(channels) : 0;
  }
  PlaybackPtr Rebind(std::size_t slot, const MediaPtr& media);
  void ProcessQueue(std::size_t slot);

  VoskuAudioManager& manager_;
  mutable std::mutex queueMutex_;
  Lists playbacks_, freeQueue_;
};

}
