#pragma once

// A media with its volume and its loops, ready to be played at any moment. A playback of the library is bound
// to it only while it is needed: Play asks the owner for one, Stop gives it back.

#include <memory>
#include <string>

#include "client/Sound/PlaybackGroup.h"

namespace Vorn {

class EasyManagedPlayback : public std::enable_shared_from_this<EasyManagedPlayback> {
public:
  // Made by the owner's Create only.
  EasyManagedPlayback(MediaPtr audio, PlaybackPurpose type) : stream_(std::move(audio)), purpose_(type) {}

  void Play();
  // Music that was to be played without the focus.
  void PlayIfDue() {
    if (isDue_) Play();
  }
  void Stop();
  void Pause();
  // Each Play begins there, unless it is 0.
  void Seek(int64_t pos);
  void SetMedia(MediaPtr media);
  // The owner has taken the playback away.
  void OnCollected() { playback_ = nullptr; }
  void Dispose();

  VoskAudio::PlaybackStatus Status() const {
    return playback_ ? playback_->Status() : VoskAudio::PlaybackStatus::INACTIVE;
  }
  // For routines that wait for the end.
  bool keepWaiting() const { return Status() == VoskAudio::PlaybackStatus::PLAYING; }

  float VolumeFactor() const { return volumeFactor_; }
  void SetVolumeFactor(float value);
  float Volume() const { return volume_; }
  void SetVolume(float value);
  int32_t Loop() const { return loop_; }
  void SetLoop(int32_t count);

  // How often it was played.
  int32_t Pk() const { return pk_; }
  const PlaybackPtr& Playback() const { return playback_; }
  PlaybackPurpose Purpose() const { return purpose_; }

  std::string Name;

private:
  MediaPtr stream_;
  PlaybackPurpose purpose_;
  PlaybackPtr playback_;
  float volumeFactor_ = 1, volume_ = 1;
  int32_t loop_ = 0, pk_ = 0;
  int64_t seekPos_ = 0;
  bool disposedValue_ = false, isDue_ = false;
};

// Holds one media.
struct EasyManagedSoundSource {
  MediaPtr Media;

  void Bind(MediaPtr media) { Media = std::move(media); }
  void Dispose() {}
};

}
