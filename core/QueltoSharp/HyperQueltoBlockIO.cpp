/*
 * Lets native code read and write a base::Stream through callbacks. The constructor registers the
 * stream under a token, which the library gives back as context with each callback. Once Dispose
 * has removed the token, a late callback finds no stream and fails.
 */
#include "core/QueltoSharp/HyperQueltoBlockIO.h"

#include <utility>

#include "core/QueltoSharp/Tokens.h"

namespace QueltoSharp {

using native::QLT_RESULT;

struct HyperQueltoBlockIO::Callbacks {
  // Runs the work and turns its outcome into a count and a result. `done` stays -1 when there is
  // no stream or the work throws; a count of 0, as from a read at the end, is FAILED too.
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
    return Do(context, done, [&](base::Stream& stream) {
      stream.SetPosition(offset);
      return stream.Read({buffer, std::size_t(size)});
    });
  }
  static QLT_RESULT HMB_Write(void* context, int64_t offset, const uint8_t* bytes, int32_t size,
                              int32_t* done) {
    return Do(context, done, [&](base::Stream& stream) {
      stream.SetPosition(offset);
      stream.Write({bytes, std::size_t(size)});
      return size;
    });
  }
  static QLT_RESULT HMB_Flush(void* context) {
    int32_t done;
    // The comma expression yields 1 after the flush, because Do takes only a positive count as OK.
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

void HyperQueltoBlockIO::Dispose() {
  // The native object goes first, so that callbacks made while it is disposed still find the
  // stream.
  if (auto* obzekt = std::exchange(umbObzekt_, nullptr)) NativeMethods::UltraQueltoBlockIODispose(obzekt);
  Tokens<base::Stream>::Remove(context_);
  innerStream_ = nullptr;
}

}
