#pragma once

#include "native/audio/Media.h"

namespace native {

// Sounds what the game hands in. When it runs dry it asks for more, on the feeding thread.
class BoundMedia : public Media {
public:
  BoundMedia(const MediaBinderInfo& info, const MediaBinderContext& game) : game_(game) {
    Format = {info.Channels, info.SampleRate, info.Format == AudioFormat::INT ? 16 : 32};
    Samplings = info.Format == AudioFormat::INT ? AudioFormat::INT : AudioFormat::FLOAT;
  }

  int64_t Read(int64_t& cursor, float* stereo, int64_t count) override;
  void Seek(int64_t frame) override;
  int64_t Position() override { return position_; }
  int64_t Duration() override;
  void Close() override;

  // `size` bytes of whole frames; the rest of a last, broken one is dropped.
  int32_t Submit(const void* samples, int32_t size);

private:
  // The game submits within its callbacks.
  std::recursive_mutex lock_;
  MediaBinderContext game_;
  std::vector<float> waiting_;
  std::atomic<int64_t> position_ = 0;
  bool isOpen_ = true;
};

}
