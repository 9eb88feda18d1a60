#pragma once

// Something that a playback can sound. What it is made of lies in the native library; whoever opened a media
// disposes it, once no playback is bound to it any more: RetainCount tells.

#include <memory>
#include <stdexcept>
#include <string>

#include "core/QueltoSharp/Binding/PUIDEquatable.h"
#include "native/api/Audio.h"

namespace VoskAudio {

using native::AudioFormat;
using native::AudioStreamSourceType;
using native::RawMediaReference;

// A media couldn't be opened or made.
struct AudioStreamException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Media : public QueltoSharp::PUIDEquatable {
public:
  // The second time does nothing.
  virtual void Dispose() = 0;

  int32_t SampleRate() const { return NativeMethods::VoskAudioMediaGetSampleRate(Handle()); }
  int32_t Channels() const { return NativeMethods::VoskAudioMediaGetChannels(Handle()); }
  int32_t BitsPerSample() const { return NativeMethods::VoskAudioMediaGetBitsPerSample(Handle()); }
  // In sample frames, like all positions.
  virtual int64_t Duration() const { return NativeMethods::VoskAudioMediaGetDuration(Handle()); }
  int64_t SamplePosition() const { return NativeMethods::VoskAudioMediaGetSamplePosition(Handle()); }
  ::VoskAudio::AudioFormat AudioFormat() const {
    return NativeMethods::VoskAudioMediaGetAudioFormat(Handle());
  }
  void Seek(int64_t pos) {
    if (Handle()) NativeMethods::VoskAudioStreamSeek(Handle(), pos);
  }
  // The decoded samples of a media that lies in memory whole; a negative result without.
  int32_t GetRawPCM(RawMediaReference& raw) {
    return NativeMethods::VoskAudioMediaGetAudioRawSample(Handle(), &raw);
  }

  native::Media* Handle() const { return static_cast<native::Media*>(obzekt_); }

  std::string Label;

protected:
  static void DisposeMedia(void* handle) {
    if (handle) NativeMethods::VoskAudioMediaDispose(static_cast<native::Media*>(handle));
  }

private:
  struct NativeMethods {
    STUB(VoskAudioMediaGetSampleRate)
    STUB(VoskAudioMediaGetChannels)
    STUB(VoskAudioMediaGetBitsPerSample)
    STUB(VoskAudioMediaGetDuration)
    STUB(VoskAudioMediaGetSamplePosition)
    STUB(VoskAudioMediaGetAudioFormat)
    STUB(VoskAudioMediaGetAudioRawSample)
    STUB(VoskAudioStreamSeek)
    STUB_AS(VoskAudioMediaDispose, VoskAudioStreamDispose)
  };
};

}
