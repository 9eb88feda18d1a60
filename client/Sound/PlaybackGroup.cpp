/*
 * Keeps the playbacks in use, so that volume, focus and stop reach them together, and a queue of
 * those waiting for disposal. playbacksMutex_ guards both lists. Methods that dispose of playbacks
 * take them out under the lock and do the disposal after releasing it. One-shots also go through
 * playbackQueue_, which offers playbacks for reuse and limits how many can be created.
 */
#include "client/Sound/PlaybackGroup.h"

#include <algorithm>
#include <utility>

#include "client/Sound/VoskuAudioManager.h"
#include "core/VoskAudio/VoskAudioContext.h"
#include "engine/Core/Loop.h"

namespace Vorn {

using VoskAudio::PlaybackStatus;

std::size_t PlaybackGroup::Count() const {
  std::lock_guard hold(playbacksMutex_);
  return playbacks_.size();
}
std::size_t PlaybackGroup::DisposalCount() const {
  std::lock_guard hold(playbacksMutex_);
  return disposalQueue_.size();
}
bool PlaybackGroup::Contains(const PlaybackPtr& playback) const {
  std::lock_guard hold(playbacksMutex_);
  return std::find(playbacks_.begin(), playbacks_.end(), playback) != playbacks_.end();
}
// A playback is listed once, however often it is added.
void PlaybackGroup::Add(const PlaybackPtr& playback) {
  std::lock_guard hold(playbacksMutex_);
  if (std::find(playbacks_.begin(), playbacks_.end(), playback) == playbacks_.end())
    playbacks_.push_back(playback);
}
void PlaybackGroup::Remove(const PlaybackPtr& playback) {
  std::lock_guard hold(playbacksMutex_);
  std::erase(playbacks_, playback);
}
void PlaybackGroup::AddDisposalPlayback(const PlaybackPtr& playback) {
  std::lock_guard hold(playbacksMutex_);
  disposalQueue_.push_back(playback);
}

// Music is exempt from the queue's limit. For other purposes the queue gets one chance to make
// room, and if that fails the result is null, so callers have to expect it.
PlaybackPtr PlaybackGroup::CreatePlayback(const MediaPtr& media, PlaybackPurpose purpose) {
  if (!media || !VoskuAudioManager::使える()) return nullptr;
  if (purpose != PlaybackPurpose::Music && !playbackQueue_.CanCreatePlayback()) {
    playbackQueue_.ProcessQueue();
    if (!playbackQueue_.CanCreatePlayback()) return nullptr;
  }
  auto playback = manager_.AudioContext()->CreatePlayback(media);
  if (!playback) return nullptr;
  playback->Tag = "Playback";
  playback->Purpose = purpose;
  // Add takes the lock itself, so it isn't held here.
  Add(playback);
  return playback;
}

// Asks the queue for a playback to reuse before it creates one. A new one is put into the queue,
// and starting it is left to the caller.
PlaybackPtr PlaybackGroup::CreateOneShotPlayback(const MediaPtr& media) {
  if (!media) return nullptr;
  auto playback = playbackQueue_.RequestPlayback(media);
  if (playback) return playback;
  playback = CreatePlayback(media, PlaybackPurpose::Effect);
  if (!playback) return nullptr;
  playback->Tag = "OneShot";
  playbackQueue_.AddPlayback(playback);
  return playback;
}

// Drops the sound without the focus, or if no playback can be had.
void PlaybackGroup::PlayOneShot(const MediaPtr& media, bool allowMultiple, float waitMultiple, float matrix) {
  if (!media || !VoskuAudioManager::使える() || !VoskuAudioManager::HasFocus()) return;
  auto& identity = *media->PUID();
  if (!allowMultiple) {
    auto last = playHistory_.find(identity);
    // With a wait of 0.1 and a last start at 12.0, a call at 12.05 is dropped and one at 12.2 is
    // played.
    if (last != playHistory_.end() && engine::Loop::RealTime() - last->second < waitMultiple) return;
  }
  auto playback = playbackQueue_.RequestPlayback(media);
  if (!playback) {
    playback = CreatePlayback(media, PlaybackPurpose::Effect);
    if (!playback) return;
    playbackQueue_.AddPlayback(playback);
  }
  playback->Purpose = PlaybackPurpose::Effect;
  // Set each time, as the playback may have served another sound before.
  playback->SetVolumeFactor(VoskuAudioManager::BaseEffectVolume());
  playback->SetVolume(1);
  playback->SetMatrix(matrix);
  playback->Play();
  // Noted only after a start, so a sound that got no playback doesn't hold back the next try.
  // Starts with allowMultiple are noted as well and count for later calls without it.
  playHistory_.insert_or_assign(identity, engine::Loop::RealTime());
}
void PlaybackGroup::StopAllOneShot() {
  playbackQueue_.EnumPlaybacks([](auto, auto& playback) { playback->Stop(); });
}

// A purpose other than music or effect gets the factor 0. Idle playbacks outside the group aren't
// reached; they get their factor when they are next played.
void PlaybackGroup::ApplySystemSetting() {
  std::lock_guard hold(playbacksMutex_);
  for (auto& playback : playbacks_) {
    playback->SetVolumeFactor(
        playback->Purpose == PlaybackPurpose::Music    ? VoskuAudioManager::BaseMusicVolume()
        : playback->Purpose == PlaybackPurpose::Effect ? VoskuAudioManager::BaseEffectVolume()
                                                       : 0);
  }
}
void PlaybackGroup::OnApplicationFocusChanged(bool focus) {
  std::lock_guard hold(playbacksMutex_);
  for (auto& playback : playbacks_) focus ? playback->Continue() : playback->Pause();
}
void PlaybackGroup::StopAll() {
  std::lock_guard hold(playbacksMutex_);
  for (auto& playback : playbacks_) playback->Stop();
}

// The list moves into the task, which keeps the playbacks alive until they are disposed of. An
// empty list starts no task.
void PlaybackGroup::DisposeOnWorker(std::vector<PlaybackPtr> playbacks) {
  if (playbacks.empty()) return;
  base::Run([playbacks = std::move(playbacks)] {
    for (auto& playback : playbacks) playback->StopAndDisposeAsync();
  });
}
void PlaybackGroup::Trim() {
  playbackQueue_.ProcessQueue();
  auto list = playbackQueue_.Trim(ResidentPlaybacks);
  // What the queue gives up has to leave the group too, or later volume and focus changes would
  // still reach it. Remove locks by itself, hence before the block below.
  for (auto& playback : list) Remove(playback);
  {
    std::lock_guard hold(playbacksMutex_);
    list.insert(list.end(), disposalQueue_.begin(), disposalQueue_.end());
    disposalQueue_.clear();
  }
  DisposeOnWorker(std::move(list));
}
// Unlike Trim, this leaves the one-shot queue alone and hands over only what waits for disposal.
void PlaybackGroup::TrimDisposal() {
  std::unique_lock hold(playbacksMutex_);
  auto list = std::exchange(disposalQueue_, {});
  hold.unlock();
  DisposeOnWorker(std::move(list));
}
// Empties both lists, whether their playbacks still sound or not, and disposes of them from here
// instead of through base::Run.
void PlaybackGroup::Cleanup() {
  std::unique_lock hold(playbacksMutex_);
  auto all = std::exchange(playbacks_, {}), handedOver = std::exchange(disposalQueue_, {});
  hold.unlock();
  for (auto* list : {&all, &handedOver}) {
    for (auto& playback : *list) playback->StopAndDisposeAsync();
  }
}
void PlaybackGroup::CleanupImmediate() {
  std::unique_lock hold(playbacksMutex_);
  // A snapshot, because Remove changes playbacks_ and takes the lock itself. Those that are
  // PLAYING stay in the group.
  auto snapshot = playbacks_;
  hold.unlock();
  for (auto& playback : snapshot) {
    if (playback->Status() == PlaybackStatus::PLAYING) continue;
    Remove(playback);
    playback->Dispose();
  }
  playbackQueue_.ClearQueue();
}

void PlaybackGroup::EnumPlaybacks(const EnumPlaybacksDelegaty& delegaty) const {
  // Held while the delegate runs, so Add or Remove on another thread waits until the last call is
  // over.
  std::lock_guard hold(playbacksMutex_);
  if (!VoskuAudioManager::使える()) return;
  for (auto& playback : std::vector(playbacks_)) delegaty("Playback[G]", playback);
  playbackQueue_.EnumPlaybacks(delegaty);
}
// Returns a copy of those that are STOPPED; a playback with the status INACTIVE isn't among them.
std::vector<PlaybackPtr> PlaybackGroup::GetInavtivePlaybacks() const {
  std::lock_guard hold(playbacksMutex_);
  std::vector<PlaybackPtr> stopped;
  std::copy_if(playbacks_.begin(), playbacks_.end(), std::back_inserter(stopped),
               [](auto& playback) { return playback->Status() == PlaybackStatus::STOPPED; });
  return stopped;
}

}
