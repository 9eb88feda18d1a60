/*
 * Keeps position, volumes and loops in its own members and copies them to a playback whenever one
 * is bound. The setters work at any time: without a playback they only store, and the next Play
 * applies the values. Objects must be held by a shared_ptr, as Stop and Dispose call
 * shared_from_this.
 */
#include "client/Sound/EasyManagedPlayback.h"

#include <utility>

#include "client/Sound/EasyManagedPlaybackDictator.h"
#include "client/Sound/VoskuAudioManager.h"

namespace Vorn {

// Without the focus an effect is dropped, while music is marked as due and registered to be played
// later. A playback that is still bound is used again.
void EasyManagedPlayback::Play() {
  isDue_ = !VoskuAudioManager::HasFocus() && purpose_ == PlaybackPurpose::Music;
  if (isDue_) VoskuAudioManager::Instance()->PlayWhenFocused(weak_from_this());
  if (!VoskuAudioManager::HasFocus()) return;
  auto* owner = EasyManagedPlaybackDictator::Dictator();
  if (!playback_ && owner) playback_ = owner->CreatePlayback_DO_NOT_CALL(stream_, purpose_);
  if (!playback_) return;
  // Counts only plays that got a playback; the owner's Collect passes over effects with 0.
  ++pk_;
  if (seekPos_) playback_->Seek(seekPos_);
  playback_->SetVolume(volume_);
  playback_->SetVolumeFactor(volumeFactor_);
  playback_->SetLoop(loop_);
  playback_->Play();
}
void EasyManagedPlayback::Stop() {
  isDue_ = false;
  if (playback_) playback_->Stop();
  if (auto* owner = EasyManagedPlaybackDictator::Dictator()) owner->Unmanage_DO_NOT_CALL(shared_from_this());
  playback_ = nullptr;
}
void EasyManagedPlayback::Pause() {
  if (playback_) playback_->Pause();
}
void EasyManagedPlayback::Seek(int64_t pos) {
  seekPos_ = pos;
  if (playback_) playback_->Seek(pos);
}
// Stops first, because Play would go on using a playback bound to the old media.
void EasyManagedPlayback::SetMedia(MediaPtr media) {
  Stop();
  stream_ = std::move(media);
}
void EasyManagedPlayback::Dispose() {
  isDue_ = false;
  if (std::exchange(disposedValue_, true)) return;
  if (auto* owner = EasyManagedPlaybackDictator::Dictator()) owner->Unmanage_DO_NOT_CALL(shared_from_this());
  playback_ = nullptr;
}

void EasyManagedPlayback::SetVolumeFactor(float value) {
  volumeFactor_ = value;
  if (playback_) playback_->SetVolumeFactor(value);
}
void EasyManagedPlayback::SetVolume(float value) {
  volume_ = value;
  if (playback_) playback_->SetVolume(value);
}
void EasyManagedPlayback::SetLoop(int32_t count) {
  loop_ = count;
  if (playback_) playback_->SetLoop(count);
}

}
