#pragma once

// Playbacks that are paused, stopped, turned down and cleaned up together, and the pool of their one-shots.
// What is no longer wanted is disposed on a worker, since that may have to wait for a call of the library.

#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

#include "client/Sound/PlaybackQueue.h"

namespace Vorn {

using VoskAudio::PlaybackPurpose;

class PlaybackGroup {
public:
  // Made by the audio manager only.
  explicit PlaybackGroup(VoskuAudioManager& manager) : manager_(manager), playbackQueue_(manager) {}

  std::size_t Count() const;
  std::size_t DisposalCount() const;
  bool Contains(const PlaybackPtr& playback) const;
  void Add(const PlaybackPtr& playback);
  void Remove(const PlaybackPtr& playback);
  void ManagePlayback(const PlaybackPtr& playback) {
    if (playback) Add(playback);
  }
  void AddDisposalPlayback(const PlaybackPtr& playback);

  // Null without audio, and for anything but music while too much sounds already.
  PlaybackPtr CreatePlayback(const MediaPtr& media, PlaybackPurpose purpose);
  PlaybackPtr CreateOneShotPlayback(const MediaPtr& media);
  // Unless `allowMultiple`, the same media again only `waitMultiple` seconds later. `matrix` is the side,
  // from −1 to 1.
  void PlayOneShot(const MediaPtr& media, bool allowMultiple, float waitMultiple, float matrix);
  void StopAllOneShot();

  // Gives every playback the volume of its purpose; one without a purpose is silenced.
  void ApplySystemSetting();
  // All of them go on or pause, whatever they did before.
  void OnApplicationFocusChanged(bool focus);
  void StopAll();

  void ProcessQueue() { playbackQueue_.ProcessQueue(); }
  void ProcessOneShotQueue() { playbackQueue_.ProcessQueue(); }
  // Disposes what waits idly, and what was handed over.
  void Trim();
  void TrimDisposal();
  // Disposes everything; the second leaves what still sounds.
  void Cleanup();
  void CleanupImmediate();

  void EnumPlaybacks(const EnumPlaybacksDelegaty& delegaty) const;
  std::vector<PlaybackPtr> GetInavtivePlaybacks() const;

  // So many idle playbacks of each kind survive Trim.
  int32_t ResidentPlaybacks = 0;

private:
  static void DisposeOnWorker(std::vector<PlaybackPtr> playbacks);

  VoskuAudioManager& manager_;
  PlaybackQueue playbackQueue_;
  mutable std::mutex playbacksMutex_;
  std::vector<PlaybackPtr> playbacks_, disposalQueue_;
  // When each media was last played, in real seconds.
  std::unordered_map<QueltoSharp::PUID, double> playHistory_;
};

}
