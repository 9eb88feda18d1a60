#pragma once

#include <cstdint>
#include <span>

#include "core/VoskAudio/Media.h"

namespace VoskAudio {

using native::MediaBinderInfo;

// A media whose samples its owner hands in when they are asked for: a derived class overrides
// OnSampleRequested and submits there. The library asks on threads of its own.
class MediaBinder : public Media, public std::enable_shared_from_this<MediaBinder> {
public:
  MediaBinder() = default;
  ~MediaBinder() override { MediaBinder::Dispose(); }
  // Once; throws AudioStreamException. The binder must be held by a shared pointer.
  void Create(const MediaBinderInfo& info);
  void Dispose() override;

  const MediaBinderInfo& BinderInfo() const { return info_; }
  int64_t Duration() const override { return const_cast<MediaBinder*>(this)->GetDuration(); }

  // Interleaved samples, of the kind that the info names. A negative result is a failure.
  int32_t Submit(std::span<const int16_t> samples) {
    return Submit(samples.data(), int32_t(samples.size_bytes()));
  }
  int32_t Submit(std::span<const float> samples) {
    return Submit(samples.data(), int32_t(samples.size_bytes()));
  }
  // `length` in bytes.
  int32_t Submit(const void* buffer, int32_t length) {
    return NativeMethods::VoskAudioMediaBinderSubmitBuffer(Handle(), buffer, length);
  }

protected:
  virtual int64_t GetDuration() { return 0; }
  // The media ends when nothing was submitted.
  virtual int64_t OnSampleRequested() { return 0; }
  virtual int32_t OnSeek(int64_t) { return 0; }
  virtual int32_t OnReset() { return 0; }
  virtual void OnDispose() {}

private:
  struct NativeMethods {
    STUB(VoskAudioMediaBinderCreate)
    STUB(VoskAudioMediaBinderDispose)
    STUB(VoskAudioMediaBinderSubmitBuffer)
  };

  MediaBinderInfo info_{};
  void* thisHandle_ = nullptr;
};

}
