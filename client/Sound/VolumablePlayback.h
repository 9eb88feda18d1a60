#pragma once

#include <functional>

#include "client/Sound/EasyManagedPlayback.h"
#include "client/Sound/FadePool.h"

namespace Vorn {

// A managed playback that can fade in and out.
class VolumablePlayback {
public:
  explicit VolumablePlayback(std::shared_ptr<EasyManagedPlayback> pbk) : playback_(std::move(pbk)) {}
  ~VolumablePlayback() { Dispose(); }
  VolumablePlayback(const VolumablePlayback&) = delete;

  // Ends a fade that is under way.
  void Play();
  void Play(float from, float to, float fadeDuration);
  void Stop();
  void Stop(float fadeDuration, std::function<void()> onComplete);
  void Dispose();

  float Volume() const { return playback_ ? playback_->Volume() : 0; }
  void SetVolume(float value);
  int32_t Loop() const { return playback_ ? playback_->Loop() : 0; }
  void SetLoop(int32_t count);
  void SetVolumeFactor(float factor);
  VoskAudio::PlaybackStatus Status() const {
    return playback_ ? playback_->Status() : VoskAudio::PlaybackStatus::INACTIVE;
  }

private:
  void CancelFade();
  // Moves the volume; `atEnd` isn't called for a fade that was cancelled.
  void Fade(float from, float to, float duration, std::function<void()> atEnd);

  std::shared_ptr<EasyManagedPlayback> playback_;
  ﾌｪーﾄﾞﾏﾝ::Ramp volumer_;
};

}
