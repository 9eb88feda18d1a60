#pragma once

#include <memory>

#include "base/Stream.h"
#include "core/QueltoSharp/Binding/PUIDEquatable.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "native/api/Audio.h"

namespace VoskAudio {

// The frames of a film, one after the other.
class VideoReader : public QueltoSharp::PUIDEquatable {
public:
  using PixelFormat = native::VideoPixelFormat;

  ~VideoReader() override { Dispose(); }
  // False for what is no film. The stream goes with the reader.
  bool Open(std::shared_ptr<base::Stream> stream);
  void Dispose();

  // These answer with the number of frames that were left.
  int32_t ReadFrame(int32_t count) { return NativeMethods::VoskVodeoReaderReadFrame(Handle(), count); }
  int32_t SkipFrame(int32_t count) { return NativeMethods::VoskVodeoReaderSkipFrame(Handle(), count); }
  void Rewind() { NativeMethods::VoskVodeoReaderRwind(Handle()); }
  void SetPixelFormat(PixelFormat format) { NativeMethods::VoskVodeoReaderSetPixelFormat(Handle(), format); }

  int32_t Width() const { return NativeMethods::VoskVodeoReaderGetWidth(Handle()); }
  int32_t Height() const { return NativeMethods::VoskVodeoReaderGetHeight(Handle()); }
  int64_t CurrentFrame() const { return NativeMethods::VoskVodeoGetCurrentFrame(Handle()); }
  // 32 bits a pixel, row by row from the top; null before the first ReadFrame.
  const uint32_t* CurrentImage() const { return NativeMethods::VoskVodeoReaderGetCurrentImage(Handle()); }
  int32_t TimeBaseNumerator() const { return NativeMethods::VoskVodeoTimeBaseNumerator(Handle()); }
  int32_t TimeBaseDenominator() const { return NativeMethods::VoskVodeoTimeBaseDenominator(Handle()); }
  float FrameRate() const { return float(TimeBaseDenominator()) / float(TimeBaseNumerator()); }

private:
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

  native::VideoReader* Handle() const { return static_cast<native::VideoReader*>(obzekt_); }

  std::unique_ptr<QueltoSharp::HyperQueltoStream> input_;
};

}
