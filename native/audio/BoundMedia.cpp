/*
 * Queues samples between the game, which pushes them through Submit, and the playing side, which
 * pulls stereo frames through Read. The queue holds floats in the game's own channel count; Read
 * spreads or trims them to two. One lock covers the queue and the game's callbacks, and after
 * Close neither side gets anything more.
 */
#include "native/audio/BoundMedia.h"

#include <algorithm>
#include <cstring>

namespace native {

int64_t BoundMedia::Read(int64_t& cursor, float* stereo, int64_t count) {
  std::lock_guard hold(lock_);
  // The game may call Submit from in here, so the queue's size is taken only afterwards. If it
  // stays empty, Read returns 0.
  if (waiting_.empty() && isOpen_ && game_.SampleRequest) game_.SampleRequest(game_.obzekt);
  auto width = Format.Channels;
  count = std::min(count, int64_t(waiting_.size()) / width);
  for (int64_t i = 0; i < count; ++i) {
    *stereo++ = waiting_[size_t(i * width)];
    *stereo++ = waiting_[size_t(i * width + (width > 1))];
  }
  waiting_.erase(waiting_.begin(), waiting_.begin() + count * width);
  // The place is shared by all readers; the cursor is only written, never read.
  cursor = position_ += count;
  return count;
}
void BoundMedia::Seek(int64_t frame) {
  std::lock_guard hold(lock_);
  if (!isOpen_ || frame < 0) return;
  waiting_.clear();
  if (frame == 0 && game_.Reset) {
    game_.Reset(game_.obzekt);
  } else if (game_.Seek) {
    game_.Seek(game_.obzekt, frame);
  }
  position_ = frame;
}
int64_t BoundMedia::Duration() {
  std::lock_guard hold(lock_);
  return isOpen_ && game_.GetAudioDuration ? game_.GetAudioDuration(game_.obzekt) : 0;
}
void BoundMedia::Close() {
  std::lock_guard hold(lock_);
  if (isOpen_ && game_.Dispose) game_.Dispose(game_.obzekt);
  isOpen_ = false;
  waiting_.clear();
}

int32_t BoundMedia::Submit(const void* samples, int32_t size) {
  std::lock_guard hold(lock_);
  if (!isOpen_) return -1;
  bool isWhole = Samplings == AudioFormat::INT;
  // For 16-bit stereo a frame has 4 bytes, so 10 bytes give 2 frames.
  int32_t width = Format.Channels * (isWhole ? 2 : 4), frames = size / width;
  for (int32_t i = 0; i < frames * Format.Channels; ++i) {
    if (isWhole) {
      int16_t sample;
      std::memcpy(&sample, static_cast<const uint8_t*>(samples) + i * 2, 2);
      waiting_.push_back(float(sample) / 32'768);
    } else {
      float sample;
      std::memcpy(&sample, static_cast<const uint8_t*>(samples) + i * 4, 4);
      // NaN fails both comparisons and becomes 0 too.
      waiting_.push_back(sample > -4 && sample < 4 ? sample : 0);
    }
  }
  return 0;
}

}
