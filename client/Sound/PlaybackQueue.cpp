/*
 * Moves one-shots between busy and free lists, which are split by channel slot. ProcessQueue
 * passes what has ended to the free list without its stream, a request binds a free one to new
 * media and makes it busy again, and Trim takes out the surplus. The public methods lock
 * queueMutex_ themselves; Rebind and ProcessQueue(slot) expect it to be held, since one thread
 * can't lock a std::mutex twice.
 */
#include "client/Sound/PlaybackQueue.h"

#include <algorithm>

#include "client/Sound/VoskuAudioManager.h"

namespace Vorn {

using VoskAudio::PlaybackStatus;

std::size_t PlaybackQueue::Count() const {
  std::lock_guard hold(queueMutex_);
  return playbacks_[1].size() + playbacks_[2].size();
}

void PlaybackQueue::AddPlayback(const PlaybackPtr& playback) {
  std::lock_guard hold(queueMutex_);
  playbacks_[Slot(playback->GetFormat().Channels)].push_back(playback);
}
void PlaybackQueue::AddFreeQueue(const PlaybackPtr& playback) {
  std::lock_guard hold(queueMutex_);
  freeQueue_[Slot(playback->GetFormat().Channels)].push_back(playback);
}

PlaybackPtr PlaybackQueue::Rebind(std::size_t slot, const MediaPtr& media) {
  auto& waiting = freeQueue_[slot];
  for (auto place = waiting.begin(); place != waiting.end(); ++place) {
    // A copy, since the erase below destroys the list's own pointer. One that can't be recycled
    // stays where it is and the next is tried.
    auto playback = *place;
    playback->Stop();
    playback->AssignStream(nullptr);
    if (!manager_.RecyclePlayback(playback, media)) continue;
    waiting.erase(place);
    playbacks_[slot].push_back(playback);
    return playback;
  }
  return nullptr;
}
PlaybackPtr PlaybackQueue::RequestPlayback(const MediaPtr& media) {
  std::lock_guard hold(queueMutex_);
  return Rebind(Slot(media->Channels()), media);
}
PlaybackPtr PlaybackQueue::RequestPlaybackForce(const MediaPtr& media) {
  std::lock_guard hold(queueMutex_);
  auto slot = Slot(media->Channels());
  if (!freeQueue_[slot].empty()) return Rebind(slot, media);
  if (playbacks_[slot].empty()) return nullptr;
  auto oldest = playbacks_[slot].front();
  oldest->Stop();
  oldest->AssignStream(nullptr);
  return manager_.RecyclePlayback(oldest, media) ? oldest : nullptr;
}

void PlaybackQueue::ProcessQueue() {
  std::lock_guard hold(queueMutex_);
  for (std::size_t slot = 0; slot < MAX_CHANNEL; ++slot) ProcessQueue(slot);
}
void PlaybackQueue::ProcessQueue(std::size_t slot) {
  auto& busy = playbacks_[slot];
  for (auto i = busy.size(); i-- > 0;) {
    if (busy[i]->Status() == PlaybackStatus::PLAYING) continue;
    busy[i]->Stop();
    busy[i]->AssignStream(nullptr);
    // The moved pointer is left null, so the indices hold during the loop and the nulls go
    // together at its end.
    freeQueue_[slot].push_back(std::move(busy[i]));
  }
  std::erase(busy, nullptr);
}

std::vector<PlaybackPtr> PlaybackQueue::Trim(int32_t factor) {
  std::lock_guard hold(queueMutex_);
  std::vector<PlaybackPtr> disposables;
  // The limit holds for each list by itself: with a factor of 2 and five waiting stereo playbacks,
  // the first two stay and three are handed over. A negative factor keeps none.
  auto kept = std::size_t(std::max(factor, 0));
  for (auto& waiting : freeQueue_) {
    if (kept >= waiting.size()) continue;
    disposables.insert(disposables.end(), waiting.begin() + std::ptrdiff_t(kept), waiting.end());
    waiting.resize(kept);
    for (auto& playback : waiting) playback->AssignStream(nullptr);
  }
  return disposables;
}

void PlaybackQueue::ClearQueue() {
  std::lock_guard hold(queueMutex_);
  playbacks_ = freeQueue_ = {};
}
void PlaybackQueue::EnumPlaybacks(const EnumPlaybacksDelegaty& delegaty) const {
  std::lock_guard hold(queueMutex_);
  if (!VoskuAudioManager::使える()) return;
  for (auto& busy : playbacks_) {
    // Called under the lock, so the delegate must not call back into this queue.
    for (auto& playback : busy) delegaty("OneShot", playback);
  }
}

}
