#include "native/audio/Playback.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace native {

Playback::Playback(std::shared_ptr<Media> media) { SetMedia(std::move(media)); }
Playback::~Playback() { SetMedia(nullptr); }

bool Playback::SetMedia(std::shared_ptr<Media> media) {
  std::lock_guard hold(lock_);
  if (media && media->Format.SampleRate != 44'100) return false;
  if (media_) media_->Heard = -1;
  media_ = std::move(media);
  if (media_) format_ = media_->Format;
  if (status_ != PlaybackStatus::INACTIVE) status_ = PlaybackStatus::STOPPED;
  endIsTold_ = true;
  Drop();
  cursor_ = begin_ = place_ = 0;
  return true;
}

void Playback::Play() {
  std::lock_guard hold(lock_);
  if (!media_) return;
  if (status_ == PlaybackStatus::PAUSED) return Continue();
  NoticeEnd();
  if (status_ == PlaybackStatus::PLAYING) Rewind(begin_);
  sinceBegin_ = told_ = loopsDone_ = 0;
  played_ = 0;
  isFed_ = true, endIsTold_ = false;
  status_ = PlaybackStatus::PLAYING;
  // What begins now shall be heard now, not when the feeding thread comes by.
  Feed();
  Tell(PlaybackEvent::START);
}
void Playback::Stop() {
  std::lock_guard hold(lock_);
  auto before = status_.exchange(PlaybackStatus::STOPPED);
  bool wasHeard = before == PlaybackStatus::PLAYING || before == PlaybackStatus::PAUSED;
  if (before == PlaybackStatus::INACTIVE) status_ = before;
  endIsTold_ = true;
  if (media_) media_->Heard = -1;
  Rewind(begin_ = 0);
  if (wasHeard) Tell(PlaybackEvent::STOP);
}
void Playback::Pause() {
  std::lock_guard hold(lock_);
  auto playing = PlaybackStatus::PLAYING;
  if (status_.compare_exchange_strong(playing, PlaybackStatus::PAUSED)) Tell(PlaybackEvent::PAUSE);
}
void Playback::Continue() {
  std::lock_guard hold(lock_);
  auto paused = PlaybackStatus::PAUSED;
  if (status_.compare_exchange_strong(paused, PlaybackStatus::PLAYING)) Tell(PlaybackEvent::CONTINUE);
}
void Playback::Seek(int64_t frame) {
  std::lock_guard hold(lock_);
  if (frame < 0) return;
  NoticeEnd();
  Rewind(begin_ = frame);
}
void Playback::WaitForEnd() {
  while (status_ == PlaybackStatus::PLAYING || status_ == PlaybackStatus::PAUSED) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
}

const PlaybackFormat* Playback::Format() {
  std::lock_guard hold(lock_);
  return format_.Channels ? &format_ : nullptr;
}

void Playback::SetEventReceiver(PlaybackEventDelegaty receiver, void* client) {
  std::lock_guard hold(lock_);
  events_ = {receiver, client};
}
void Playback::SetStreamEventReceiver(PlaybackStreamEventDelegaty receiver, void* client) {
  std::lock_guard hold(lock_);
  streamEvents_ = {receiver, client};
}
void Playback::SetSampleReceiver(PlaybackSampleNotifyDelegaty receiver, void* client) {
  std::lock_guard hold(lock_);
  samples_ = {receiver, client};
}
void Playback::Tell(PlaybackEvent event) {
  if (events_.call) events_.call(event, this, events_.client);
}

// What the ring still holds belongs to the old position, and is skipped.
void Playback::Drop() {
  ++generation_;
  isFed_ = false;
}
void Playback::Rewind(int64_t frame) {
  bool goesOn = status_ == PlaybackStatus::PLAYING || status_ == PlaybackStatus::PAUSED;
  Drop();
  isFed_ = goesOn;
  cursor_ = frame;
  place_ = frame;
  sinceBegin_ = 0;
  if (media_) media_->Seek(frame);
}

// Whether there is more behind the media's end.
bool Playback::GoOn() {
  auto loops = LoopCount.load();
  // A media without samples would begin again for ever.
  if (sinceBegin_ && (loops < 0 || loopsDone_ < loops)) {
    ++loopsDone_;
  } else {
    if (!streamEvents_.call) return false;
    auto media = media_;
    auto answer = streamEvents_.call(PlaybackStreamEvent::END, this, streamEvents_.client);
    bool isOther = answer == PlaybackStreamResponse::CHANGED && media_ && media_ != media;
    if (!isOther && (answer != PlaybackStreamResponse::CONTINUE || !sinceBegin_)) return false;
    if (isOther) {
      status_ = PlaybackStatus::PLAYING;
      isFed_ = true, endIsTold_ = false;
    }
  }
  cursor_ = sinceBegin_ = 0;
  media_->Seek(0);
  return true;
}

void Playback::Feed() {
  std::lock_guard hold(lock_);
  while (isFed_ && media_ && written_ - read_ < Blocks) {
    auto& block = ring_[written_ % Blocks];
    block.count = media_->Read(cursor_, block.samples.data(), Block::Frames);
    // An end that lies on a place which a receiver seeks away from is none.
    if (block.count <= 0 && GoOn()) continue;
    block.count = std::max<int64_t>(block.count, 0);
    block.place = cursor_ - block.count;
    block.isLast = block.count == 0;
    block.generation = generation_;
    sinceBegin_ += block.count;
    isFed_ = !block.isLast;
    ++written_;
  }
  auto played = played_.load();
  if (samples_.call && played != told_) samples_.call(this, samples_.client, told_ = played);
  if (media_ && status_ == PlaybackStatus::PLAYING) media_->Heard = place_.load();
  NoticeEnd();
}

// The mixing thread can only set the status; the rest is done by whoever comes by next.
void Playback::NoticeEnd() {
  if (endIsTold_ || status_ != PlaybackStatus::STOPPED) return;
  endIsTold_ = true;
  if (media_) media_->Heard = -1;
  Rewind(0);
  Tell(PlaybackEvent::STOP);
}

void Playback::Add(float* stereo, const float* from, int64_t count, float leftStep, float rightStep) {
  if (count <= 0) return;
  if (leftStep == 0 && rightStep == 0) {
    // Almost always: a loop that the compiler can run eight wide.
    float left = left_, right = right_;
    for (int64_t i = 0; i < count; ++i) {
      stereo[i * 2] += from[i * 2] * left;
      stereo[i * 2 + 1] += from[i * 2 + 1] * right;
    }
  } else {
    for (int64_t i = 0; i < count; ++i) {
      stereo[i * 2] += from[i * 2] * left_;
      stereo[i * 2 + 1] += from[i * 2 + 1] * right_;
      left_ += leftStep, right_ += rightStep;
    }
  }
  last_[0] = from[count * 2 - 2] * left_, last_[1] = from[count * 2 - 1] * right_;
}

void Playback::Mix(float* stereo, int64_t count, float (&step)[2]) {
  auto generation = generation_.load();
  auto read = read_.load(std::memory_order_relaxed);
  bool wasDropped = false;
  // Only older blocks: a Play may have begun a new generation since it was looked up.
  auto isOld = [&](auto& block) { return int32_t(block.generation - generation) < 0; };
  while (read != written_.load(std::memory_order_acquire) && isOld(ring_[read % Blocks])) {
    read_.store(++read, std::memory_order_release);
    used_ = 0;
    wasDropped = true;
  }
  bool plays = status_ == PlaybackStatus::PLAYING;
  if (sounds_ && (!plays || wasDropped)) {
    step[0] += last_[0], step[1] += last_[1];
    sounds_ = false;
  }
  float gain = Gain, balance = std::clamp(Balance.load(), -1.0f, 1.0f);
  float left = gain * std::min(1.0f, 1 - balance), right = gain * std::min(1.0f, 1 + balance);
  // A volume that jumps clicks, so it glides over one turn, but for the first.
  if (!sounds_) left_ = left, right_ = right;
  float leftStep = (left - left_) / float(count), rightStep = (right - right_) / float(count);
  int64_t done = 0;
  while (plays && done < count && read != written_.load(std::memory_order_acquire)) {
    auto& block = ring_[read % Blocks];
    if (block.generation != generation) break;
    auto take = std::min(block.count - used_, count - done);
    const float* from = block.samples.data() + used_ * 2;
    Add(stereo + done * 2, from, take, leftStep, rightStep);
    if (captures_ && take) {
      std::copy_n(from, take * 2, captured_.begin());
      capturedLength_ = int32_t(take);
    }
    done += take, used_ += take;
    place_ = block.place + used_;
    if (used_ < block.count) break;
    bool isLast = block.isLast;
    used_ = 0;
    read_.store(++read, std::memory_order_release);
    if (isLast) {
      auto playing = PlaybackStatus::PLAYING;
      // Somebody may have started it anew in this very moment.
      if (generation_ == generation) status_.compare_exchange_strong(playing, PlaybackStatus::STOPPED);
      break;
    }
  }
  left_ = left, right_ = right;
  played_ += done;
  sounds_ = done == count;
}

}
