/*
 * Turns requests for music into changes of streams. ChangeMusicEx and StopMusicEx only fill
 * currentRequest_, where a later request replaces an earlier one, and ProcessOnFrame carries out
 * what is left there. The new piece goes into inactive_ while ramps from the fade pool move the
 * volumes; when both have ended, inactive_ moves into active_. The ramps advance in the pool's own
 * frame step, so a change with a duration needs both steps to be called.
 */
#include "client/Sound/BackgroundMusic.h"

#include "client/Sound/EasyManagedPlayback.h"
#include <utility>

#include "client/Sound/FadePool.h"
#include "client/Sound/VoskuAudioManager.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

// The playback is disposed of before its stream is given up. Both members are emptied by the
// exchange, so a second Release finds no playback to dispose of.
void 背景音樂::DisposalSet::Release() {
  if (auto playback = std::exchange(Playback, nullptr)) playback->Dispose();
  auto media = std::exchange(Media, nullptr);
  if (auto* manager = VoskuAudioManager::Instance()) manager->UnmanageStream(media, true);
}

void 背景音樂::ChangeMusicEx(const std::string& name, float volume, float fadeDuration, bool loop,
                             bool inheritPosition) {
  if (!VoskuAudioManager::使える()) return;
  currentRequest_ = {name, volume, loop, fadeDuration, inheritPosition};
}
void 背景音樂::StopMusicEx(float fadeDuration) {
  if (VoskuAudioManager::使える()) currentRequest_ = {.SwapDuration = fadeDuration};
}
void 背景音樂::ApplyVolume(float factor) {
  for (auto* music : {&active_, &inactive_}) {
    if (music->Playback) music->Playback->SetVolumeFactor(factor);
  }
}

void 背景音樂::ProcessOnFrame() {
  // Runs before the request, so a set that the request replaces waits until the next step.
  for (auto& disposal : std::exchange(disposals_, {})) disposal.Release();
  // Taken out first: one that fails isn't tried again.
  if (auto request = std::exchange(currentRequest_, std::nullopt)) ChangeMusicInternal(*request);
}

// Suppose B replaces A over 2 seconds, both at volume 1, and C is asked for after 1 second. B goes
// to disposals_, C starts at B's present volume of 0.5, and the ramps already running take C to 1
// and A to 0. The duration of the request for C isn't used.
void 背景音樂::ChangeMusicInternal(const ChangeMusicRequest& request) {
  if (VoskuAudioManager::IsEmergencyMode()) return;
  if (request.Name == currentBgm_) return FadeActive(request);
  if (!ChangeMusicStream(request)) return;
  currentBgm_ = request.Name;
  // The fades that run go on with the new piece.
  if (std::exchange(swapRunning_, true)) return;
  if (request.SwapDuration == 0) {
    if (active_.Playback) active_.Playback->SetVolume(0);
    if (inactive_.Playback) inactive_.Playback->SetVolume(1);
    return ProcessSwapMusicComplete();
  }
  // Both are still true from an earlier change; left so, the first ramp to end would finish the
  // swap alone.
  swapActiveComplete_ = swapInactiveComplete_ = false;
  Fade(active_, activeInitialVolume_, 0, request.SwapDuration, swapActiveComplete_);
  if (inactive_.Playback) {
    Fade(inactive_, 0, inactiveInitialVolume_, request.SwapDuration, swapInactiveComplete_);
  } else {
    // Nothing comes in after a stop, so the swap waits for the outgoing piece only.
    swapInactiveComplete_ = true;
  }
}

// The handlers refer to the slot and the flag themselves, so this object has to outlive the ramps.
void 背景音樂::Fade(DisposalSet& music, float from, float to, float duration, bool& isComplete) {
  ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(from, to, duration)
      ->OnProgress([&music](auto&, float value) {
        if (VoskuAudioManager::使える() && music.Playback) music.Playback->SetVolume(value);
      })
      .OnComplete([this, &isComplete](auto&) {
        isComplete = true;
        if (swapActiveComplete_ && swapInactiveComplete_) ProcessSwapMusicComplete();
      });
}

void 背景音樂::FadeActive(const ChangeMusicRequest& request) {
  if (!active_.Playback) return;
  // Only as long as that piece is the active one.
  auto isActive = [this, handle = active_.Playback] {
    return VoskuAudioManager::使える() && active_.Playback == handle;
  };
  ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(activeInitialVolume_, request.Volume, request.SwapDuration)
      ->OnProgress([this, isActive](auto&, float value) {
        if (isActive()) active_.Playback->SetVolume(value);
      })
      .OnComplete([this, isActive, volume = request.Volume](auto&) {
        if (!isActive()) return;
        activeInitialVolume_ = volume;
        active_.Playback->SetVolume(volume);
      });
}

bool 背景音樂::ChangeMusicStream(const ChangeMusicRequest& request) {
  if (request.Name.empty()) {
    if (!inactive_.IsEmpty()) disposals_.push_back(std::exchange(inactive_, {}));
    inactiveInitialVolume_ = 0;
    return true;
  }
  auto& manager = *VoskuAudioManager::Instance();
  auto media = manager.CreateAudioStream(request.Name, AudioStreamType::Stream, true);
  if (!media) return false;
  float factor = SaveDataUtility::SystemSetting.BGMVolume, volume = 1;
  // In the middle of a change it comes in as loud as the one that it replaces.
  if (inactive_.Playback && swapRunning_) {
    factor = inactive_.Playback->VolumeFactor(), volume = inactive_.Playback->Volume();
  }
  if (!inactive_.IsEmpty()) disposals_.push_back(std::exchange(inactive_, {}));
  auto handle = manager.CreateManagedPlayback(media, PlaybackPurpose::Music);
  if (!handle) {
    // No set holds the stream yet, so it has to be given up here.
    manager.UnmanageStream(media, true);
    return false;
  }
  bool inherits = request.InheritPlayPosition && active_.Media && active_.Playback;
  inactiveInitialVolume_ = request.Volume;
  handle->SetVolumeFactor(factor);
  handle->SetVolume(volume);
  handle->SetLoop(request.Loop ? -1 : 0);
  // Position and volumes are set before Play, which hands the stored values to the playback.
  handle->Seek(inherits ? active_.Media->SamplePosition() : 0);
  handle->Play();
  inactive_ = {media, handle};
  return true;
}

// Does nothing unless a swap is running. After a stop inactive_ is empty, so active_ becomes
// empty, too.
void 背景音樂::ProcessSwapMusicComplete() {
  if (!std::exchange(swapRunning_, false)) return;
  if (active_.Playback) active_.Playback->Stop();
  auto old = std::exchange(active_, std::exchange(inactive_, {}));
  // The next fade starts from here: a piece that came in at 0.5 fades out from 0.5, not from 1.
  activeInitialVolume_ = inactiveInitialVolume_;
  if (active_.Playback) active_.Playback->SetVolume(activeInitialVolume_);
  old.Release();
}

void 背景音樂::Terminate() {
  active_.Release();
  inactive_.Release();
  for (auto& disposal : std::exchange(disposals_, {})) disposal.Release();
}

}
