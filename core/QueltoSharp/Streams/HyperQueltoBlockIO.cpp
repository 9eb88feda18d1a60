#include "core/QueltoSharp/Streams/HyperQueltoBlockIO.h"

#include <algorithm>
#include <utility>

#include "core/QueltoSharp/Binding/Tokens.h"

namespace QueltoSharp {

using native::QLT_RESULT;

namespace {

int32_t ReadAt(base::Stream& stream, int64_t offset, std::span<uint8_t> buffer) {
  stream.SetPosition(offset);
  int64_t done = stream.Read(buffer);
  if (done >= 0) std::ranges::fill(buffer.subspan(std::size_t(done)), 0);
  return int32_t(done);
}

int32_t WriteAt(base::Stream& stream, int64_t offset, std::span<const uint8_t> bytes) {
  stream.SetPosition(offset);
  stream.Write(bytes);
  return int32_t(bytes.size());
}

}

struct HyperQueltoBlockIO::Callbacks {
  static QLT_RESULT Do(void* context, int32_t* done, auto&& work) {
    auto stream = Tokens<base::Stream>::Find(context);
    *done = -1;
    try {
      if (stream) *done = int32_t(work(*stream));
    } catch (...) {
      // -1 tells it.
    }
    return *done > 0 ? QLT_RESULT::OK : QLT_RESULT::FAILED;
  }

  static QLT_RESULT HMB_Read(void* context, int64_t offset, uint8_t* buffer, int32_t size, int32_t* done) {
    return Do(context, done,
              [&](base::Stream& stream) { return ReadAt(stream, offset, {buffer, std::size_t(size)}); });
  }
  static QLT_RESULT HMB_Write(void* context, int64_t offset, const uint8_t* bytes, int32_t size,
                              int32_t* done) {
    return Do(context, done,
              [&](base::Stream& stream) { return WriteAt(stream, offset, {bytes, std::size_t(size)}); });
  }
  static QLT_RESULT HMB_Flush(void* context) {
    int32_t done;
    return Do(context, &done, [](base::Stream& stream) { return stream.Flush(), 1; });
  }
  static void HMB_Close(void* context) {
    int32_t done;
    Do(context, &done, [](base::Stream& stream) { return stream.Dispose(), 1; });
  }
};

HyperQueltoBlockIO::HyperQueltoBlockIO(std::shared_ptr<base::Stream> stream)
    : innerStream_(std::move(stream)), context_(Tokens<base::Stream>::Add(innerStream_)) {
  using C = Callbacks;
  native::KomBlockIO kom{context_, nullptr, C::HMB_Read, C::HMB_Write, C::HMB_Flush, C::HMB_Close};
  umbObzekt_ = NativeMethods::UltraQueltoBlockIOCreate(&kom);
}

base::Stream& HyperQueltoBlockIO::InnerStream() const {
  if (!innerStream_) throw base::IOException("The stream is closed");
  return *innerStream_;
}

int32_t HyperQueltoBlockIO::Read(int64_t offset, std::span<uint8_t> buffer) {
  return ReadAt(InnerStream(), offset, buffer);
}
int32_t HyperQueltoBlockIO::Write(int64_t offset, std::span<const uint8_t> bytes) {
  return WriteAt(InnerStream(), offset, bytes);
}
QLT_RESULT HyperQueltoBlockIO::Flush() { return Callbacks::HMB_Flush(context_); }
void HyperQueltoBlockIO::Close() { InnerStream().Dispose(); }

void HyperQueltoBlockIO::Dispose() {
  if (auto* obzekt = std::exchange(umbObzekt_, nullptr)) NativeMethods::UltraQueltoBlockIODispose(obzekt);
  Tokens<base::Stream>::Remove(context_);
  innerStream_ = nullptr;
}

}
