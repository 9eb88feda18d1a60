/*
 * Owns the managed handles and moves playbacks between them, the group and a cache. A playback is
 * bound on demand and comes back through Unbind, which stops it, takes it out of the group and
 * either caches it or queues it for disposal. Collect does this for effects that have ended, and
 * runs by itself when an effect is wanted and the cache is empty.
 */
#include "client/Sound/EasyManagedPlaybackDictator.h"

#include <algorithm>

#include "client/Sound/VoskuAudioManager.h"

namespace Vorn {

using VoskAudio::PlaybackStatus;

void EasyManagedPlaybackDictator::Initialize() {
  dictator_.reset(new EasyManagedPlaybackDictator);
  dictator_->EnableCollector();
}
void EasyManagedPlaybackDictator::Terminate() { dictator_ = nullptr; }

// Dereferences the audio manager, which therefore has to exist before Initialize.
EasyManagedPlaybackDictator::EasyManagedPlaybackDictator()
    : group_(VoskuAudioManager::Instance()->CreatePlaybackGroup()) {}
EasyManagedPlaybackDictator::~EasyManagedPlaybackDictator() {
  for (auto& handle : playbacks_) {
    // This refers to the handle's own pointer, so it has to be queued before OnCollected clears
    // it.
    if (auto& playback = handle->Playback()) group_->AddDisposalPlayback(playback);
    handle->OnCollected();
  }
  for (auto* list : {&cachedPlaybacks_, &oneshots_}) {
    for (auto& playback : *list) group_->AddDisposalPlayback(playback);
  }
}

// The list shares ownership, so a handle stays alive here until Unmanage_DO_NOT_CALL takes it out.
std::shared_ptr<EasyManagedPlayback> EasyManagedPlaybackDictator::Create(const MediaPtr& media,
                                                                         PlaybackPurpose type) {
  return playbacks_.emplace_back(std::make_shared<EasyManagedPlayback>(media, type));
}

void EasyManagedPlaybackDictator::PlayOneShot(const MediaPtr& media, float volume, float factor) {
  if (!VoskuAudioManager::HasFocus()) return;
  auto playback = CreatePlayback_DO_NOT_CALL(media, PlaybackPurpose::Effect);
  if (!playback) return;
  // A playback from the cache may carry the values of its last sound, so all of them are set anew.
  playback->SetVolumeFactor(factor);
  playback->SetVolume(volume);
  playback->SetLoop(0);
  playback->Play();
  oneshots_.push_back(playback);
}
void EasyManagedPlaybackDictator::StopOneShots(const MediaPtr& media) {
  for (auto& playback : oneshots_) {
    if (playback->AssignedStream() == media) playback->Stop();
  }
}
void EasyManagedPlaybackDictator::StopAllOneShot() {
  for (auto& playback : oneshots_) playback->Stop();
}

// Pass a pointer of your own, not an element of playbacks_: the erasure would change it before
// Unbind uses it.
void EasyManagedPlaybackDictator::Unmanage_DO_NOT_CALL(const std::shared_ptr<EasyManagedPlayback>& handle) {
  if (!handle) return;
  std::erase(playbacks_, handle);
  Unbind(*handle);
}
void EasyManagedPlaybackDictator::Unbind(EasyManagedPlayback& handle) {
  // A copy, since OnCollected clears the handle's pointer.
  auto playback = handle.Playback();
  if (!playback) return;
  handle.OnCollected();
  Unbind(playback, false);
}
void EasyManagedPlaybackDictator::Unbind(const PlaybackPtr& playback, bool isOneShot) {
  playback->Stop();
  if (isOneShot) std::erase(oneshots_, playback);
  group_->Remove(playback);
  playback->UnbindAudioStream();
  // Only effects are cached. With 15 in the cache one more is kept; with 16 it goes to disposal.
  if (playback->Purpose == PlaybackPurpose::Effect && cachedPlaybacks_.size() < MAX_CACHE) {
    cachedPlaybacks_.push_back(playback);
  } else {
    group_->AddDisposalPlayback(playback);
  }
}

PlaybackPtr EasyManagedPlaybackDictator::TryCreateFromCache(const MediaPtr& media) {
  for (auto place = cachedPlaybacks_.begin(); place != cachedPlaybacks_.end(); ++place) {
    // Copied, because the erasure destroys the element.
    auto playback = *place;
    if (!VoskuAudioManager::Instance()->RecyclePlayback(playback, media)) continue;
    cachedPlaybacks_.erase(place);
    return playback;
  }
  return nullptr;
}
PlaybackPtr EasyManagedPlaybackDictator::CreatePlayback_DO_NOT_CALL(const MediaPtr& media,
                                                                    PlaybackPurpose type) {
  if (!media) return nullptr;
  if (type == PlaybackPurpose::Effect) {
    if (cachedPlaybacks_.empty()) Collect();
    if (auto playback = TryCreateFromCache(media)) {
      // Unbind took it out of the group, so it has to go back in to follow focus and volume
      // changes.
      group_->Add(playback);
      return playback;
    }
  }
  return group_->CreatePlayback(media, type);
}

// With an empty cache and 20 ended effects, 16 are cached and 4 are queued, then handed on for
// disposal by the last line. The handles stay in playbacks_ and get another playback at their next
// Play.
void EasyManagedPlaybackDictator::Collect() {
  if (!collectorEnabled_) return;
  for (auto& handle : playbacks_) {
    if (handle->Purpose() == PlaybackPurpose::Effect && handle->Pk() > 0 &&
        handle->Status() == PlaybackStatus::STOPPED) {
      Unbind(*handle);
    }
  }
  // Walks a copy, because Unbind erases from oneshots_.
  auto oneshots = oneshots_;
  for (auto& playback : oneshots) {
    if (playback->Status() == PlaybackStatus::STOPPED) Unbind(playback, true);
  }
  group_->TrimDisposal();
}

}
