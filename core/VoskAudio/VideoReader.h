#pragma once

#include <memory>

#include "base/Stream.h"
#include "core/QueltoSharp/Binding/PUIDEquatable.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "native/api/Audio.h"

namespace VoskAudio {

// The frames of a film, one after the other.
class VideoReader : public QueltoSharp::PUIDEquatable {
  struct NativeMethods {
    STUB(VoskVodeoReaderCreate)
    STUB(VoskVodeoReaderDispose)
    STUB(VoskVodeoReaderReadFrame)
    STUB(VoskVodeoReaderSkipFrame)
    STUB(VoskVodeoReaderRwind)
    STUB(VoskVodeoReaderSetPixelFormat)
    STUB(VoskVodeoReaderGetWidth)
    STUB(VoskVodeoReaderGetHeight)
    STUB(VoskVodeoGetCurrentFrame)
    STUB(VoskVodeoGetQueuedFrame)
    STUB(VoskVodeoReaderGetCurrentImage)
    STUB(VoskVodeoTimeBaseNumerator)
    STUB(VoskVodeoTimeBaseDenominator)
  };
  // What the entry answers, and a default while no film is open.
  template <class Entry, class... Args> auto Ask(Entry& entry, Args... args) const {
    using Answer = decltype(entry(Handle(), args...));
    return obzekt_ ? entry(Handle(), args...) : Answer();
  }

public:
  using PixelFormat = native::VideoPixelFormat;

  ~VideoReader() override { Dispose(); }
  // False for what is no film. The stream goes with the reader.
  bool Open(std::shared_ptr<base::Stream> stream);
  void Dispose();

  // These return how many frames were read or skipped, -1 after an error.
  int32_t ReadFrame(int32_t count) { return Ask(NativeMethods::VoskVodeoReaderReadFrame, count); }
  int32_t SkipFrame(int32_t count) { return Ask(NativeMethods::VoskVodeoReaderSkipFrame, count); }
  void Rewind() { Ask(NativeMethods::VoskVodeoReaderRwind); }
  void SetPixelFormat(PixelFormat format) { Ask(NativeMethods::VoskVodeoReaderSetPixelFormat, format); }

  int32_t Width() const { return Ask(NativeMethods::VoskVodeoReaderGetWidth); }
  int32_t Height() const { return Ask(NativeMethods::VoskVodeoReaderGetHeight); }
  int64_t CurrentFrame() const { return Ask(NativeMethods::VoskVodeoGetCurrentFrame); }
  // 32 bits a pixel, row by row from the top; null before the first ReadFrame.
  const uint32_t* CurrentImage() const { return Ask(NativeMethods::VoskVodeoReaderGetCurrentImage); }
  int32_t TimeBaseNumerator() const { return Ask(NativeMethods::VoskVodeoTimeBaseNumerator); }
  int32_t TimeBaseDenominator() const { return Ask(NativeMethods::VoskVodeoTimeBaseDenominator); }
  float FrameRate() const { return float(TimeBaseDenominator()) / float(TimeBaseNumerator()); }

private:
  native::VideoReader* Handle() const { return static_cast<native::VideoReader*>(obzekt_); }

  std::unique_ptr<QueltoSharp::HyperQueltoStream> input_;
};

}
