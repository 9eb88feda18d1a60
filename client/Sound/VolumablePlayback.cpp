/*
 * Wraps a playback so that its volume can move over time. At most one ramp, volumer_, is current:
 * each new Play, Stop or fade cancels the former. After Dispose the handle is null and further
 * calls do nothing.
 */
#include "client/Sound/VolumablePlayback.h"

#include <utility>

namespace Vorn {

void VolumablePlayback::CancelFade() {
  if (auto volumer = std::exchange(volumer_, nullptr)) volumer->Cancel = true;
}
void VolumablePlayback::Fade(float from, float to, float duration, std::function<void()> atEnd) {
  CancelFade();
  volumer_ = ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(from, to, duration);
  volumer_->OnProgress([handle = playback_](auto&, float value) { handle->SetVolume(value); })
      .OnComplete([atEnd = std::move(atEnd)](auto& ramp) {
        // A cancelled ramp skips its end, so a Play during a fade-out isn't cut off by the old
        // Stop, whose onComplete then isn't called either.
        if (!ramp.Cancel && atEnd) atEnd();
      });
}

void VolumablePlayback::Play() {
  if (!playback_) return;
  CancelFade();
  playback_->Play();
}
void VolumablePlayback::Play(float from, float to, float fadeDuration) {
  if (!playback_) return;
  Fade(from, to, fadeDuration, nullptr);
  // Set before the start, so that nothing is heard at the old volume until the ramp first reports.
  playback_->SetVolume(from);
  playback_->Play();
}
void VolumablePlayback::Stop() {
  CancelFade();
  if (playback_) playback_->Stop();
}
void VolumablePlayback::Stop(float fadeDuration, std::function<void()> onComplete) {
  if (!playback_) return;
  // Begins at the present volume, so a stop in the middle of a fade-in makes no jump.
  Fade(playback_->Volume(), 0, fadeDuration, [handle = playback_, onComplete = std::move(onComplete)] {
    handle->Stop();
    if (onComplete) onComplete();
  });
}
void VolumablePlayback::Dispose() {
  CancelFade();
  if (auto playback = std::exchange(playback_, nullptr)) playback->Dispose();
}

void VolumablePlayback::SetVolume(float value) {
  if (playback_) playback_->SetVolume(value);
}
void VolumablePlayback::SetLoop(int32_t count) {
  if (playback_) playback_->SetLoop(count);
}
void VolumablePlayback::SetVolumeFactor(float factor) {
  if (playback_) playback_->SetVolumeFactor(factor);
}

}
