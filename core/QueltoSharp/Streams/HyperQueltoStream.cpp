#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "core/QueltoSharp/Binding/Tokens.h"

namespace QueltoSharp {

struct HyperQueltoStream::Inner {
  std::shared_ptr<base::Stream> stream;
  bool keep = false;
  // What a callback without an answer threw first.
  std::exception_ptr failure;

  void Silently(auto&& work) {
    try {
      if (stream) work();
    } catch (...) {
      if (!failure) failure = std::current_exception();
    }
  }
};

// What the library calls. `context` is a token, and each callback has an answer for one that leads nowhere
// any more.
struct HyperQueltoStream::Callbacks {
  static std::shared_ptr<base::Stream> Find(void* context) {
    auto inner = Tokens<Inner>::Find(context);
    return inner ? inner->stream : nullptr;
  }
  static auto Ask(void* context, auto fallback, auto&& question) {
    auto stream = Find(context);
    try {
      return stream ? decltype(fallback)(question(*stream)) : fallback;
    } catch (...) {
      return fallback;
    }
  }

  static int64_t HMSRead(void* context, uint8_t* buffer, int32_t size, int32_t count) {
    auto wanted = int64_t(size) * count;
    return Ask(context, int64_t(-1), [&](base::Stream& stream) {
      int64_t done = stream.Read({buffer, std::size_t(wanted)});
      // What wasn't read is zero.
      if (done >= 0) std::fill(buffer + done, buffer + wanted, 0);
      return done;
    });
  }
  static int64_t HMSWrite(void* context, const uint8_t* bytes, int32_t size, int32_t count) {
    auto given = int64_t(size) * count;
    if (!Find(context)) return given;
    return Ask(context, int64_t(-1), [&](base::Stream& stream) {
      stream.Write({bytes, std::size_t(given)});
      return given;
    });
  }
  static void HMSFlush(void* context) {
    if (auto inner = Tokens<Inner>::Find(context)) inner->Silently([&] { inner->stream->Flush(); });
  }
  static int64_t HMSSeek(void* context, int64_t position, SEEK_ORIGIN origin) {
    auto from = origin == SEEK_ORIGIN::END       ? base::SeekOrigin::End
                : origin == SEEK_ORIGIN::CURRENT ? base::SeekOrigin::Current
                                                 : base::SeekOrigin::Begin;
    return Ask(context, int64_t(-1), [&](base::Stream& stream) { return stream.Seek(position, from); });
  }
  static void HMSClose(void* context) {
    auto inner = Tokens<Inner>::Find(context);
    if (inner && !inner->keep) inner->Silently([&] { inner->stream->Dispose(); });
  }
  static void HMSDispose(void*) {}
  static int64_t HMSPosition(void* context) {
    return Ask(context, int64_t(-1), [](base::Stream& stream) { return stream.Position(); });
  }
  static int64_t HMSLength(void* context) {
    return Ask(context, int64_t(-1), [](base::Stream& stream) { return stream.Length(); });
  }
  static bool HMSCanRead(void* context) {
    return Ask(context, false, [](base::Stream& stream) { return stream.CanRead(); });
  }
  static bool HMSCanWrite(void* context) {
    return Ask(context, false, [](base::Stream& stream) { return stream.CanWrite(); });
  }
  static bool HMSCanSeek(void* context) {
    return Ask(context, false, [](base::Stream& stream) { return stream.CanSeek(); });
  }
};

HyperQueltoStream::HyperQueltoStream(std::shared_ptr<base::Stream> stream)
    : inner_(std::make_shared<Inner>(std::move(stream))), context_(Tokens<Inner>::Add(inner_)) {
  using C = Callbacks;
  native::KomStream kom{context_,      nullptr,        C::HMSRead,    C::HMSWrite,    C::HMSFlush,
                        C::HMSSeek,    C::HMSClose,    C::HMSDispose, C::HMSPosition, C::HMSLength,
                        C::HMSCanRead, C::HMSCanWrite, C::HMSCanSeek};
  usmObzekt_ = NativeMethods::UltraQueltoStreamCreate(&kom);
}

HyperQueltoStream::~HyperQueltoStream() {
  try {
    Dispose();
  } catch (...) {
    // Only an explicit Dispose can tell.
  }
}

bool HyperQueltoStream::KeepInnerStream() const { return inner_->keep; }
void HyperQueltoStream::SetKeepInnerStream(bool keep) { inner_->keep = keep; }

base::Stream& HyperQueltoStream::InnerStream() const {
  if (!inner_->stream) throw base::IOException("The stream is closed");
  return *inner_->stream;
}

void HyperQueltoStream::Close() {
  if (!inner_->keep) InnerStream().Dispose();
}

void HyperQueltoStream::RaiseFailure() {
  if (auto failure = std::exchange(inner_->failure, nullptr)) std::rethrow_exception(failure);
}

void HyperQueltoStream::Dispose() {
  // The library closes the stream while it lets go, so the context lives until then.
  if (auto* obzekt = std::exchange(usmObzekt_, nullptr)) NativeMethods::UltraQueltoStreamDispose(obzekt);
  if (!inner_->keep) inner_->Silently([&] { inner_->stream->Dispose(); });
  inner_->stream = nullptr;
  Tokens<Inner>::Remove(context_);
  RaiseFailure();
}

}
