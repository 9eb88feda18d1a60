#pragma once

// Native readers and writers work on handles of the library. When the bytes lie in a stream of the game
// instead, an adapter gives them a handle that calls back into that stream, on the thread of the native call.
//
// A stream that fails inside a callback makes the native operation fail. Flushing and closing have no answer
// to fail with: what they threw is kept, and whoever made the native call raises it afterwards, with
// RaiseFailure or with Dispose.

#include <memory>

#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Streams/IObzektableStream.h"

namespace QueltoSharp {

class HyperQueltoStream : public IObzektableStream {
public:
  explicit HyperQueltoStream(std::shared_ptr<base::Stream> stream);
  // For one call: the stream must outlive the adapter.
  explicit HyperQueltoStream(base::Stream& stream) : HyperQueltoStream(Borrow(stream)) {}
  ~HyperQueltoStream() override;
  HyperQueltoStream(const HyperQueltoStream&) = delete;

  native::Stream* Obzekt() const override { return usmObzekt_; }

  // When true, the adapter never disposes the game's stream; otherwise it goes with the adapter.
  bool KeepInnerStream() const;
  void SetKeepInnerStream(bool keep);

  // The stream's own operations. They throw once the adapter is disposed.
  int64_t Read(std::span<uint8_t> buffer) { return InnerStream().Read(buffer); }
  void Write(std::span<const uint8_t> bytes) { InnerStream().Write(bytes); }
  void Flush() { InnerStream().Flush(); }
  int64_t Seek(int64_t pos, base::SeekOrigin origin) { return InnerStream().Seek(pos, origin); }
  int64_t Position() const { return InnerStream().Position(); }
  int64_t Length() const { return InnerStream().Length(); }
  bool CanRead() const { return InnerStream().CanRead(); }
  bool CanWrite() const { return InnerStream().CanWrite(); }
  bool CanSeek() const { return InnerStream().CanSeek(); }
  void Close();

  // Throws what the stream threw while the library flushed or closed it, once.
  void RaiseFailure();
  void Dispose();

  // Owns nothing, but counts as alive while somebody holds it: the callbacks find it by a weak pointer.
  static std::shared_ptr<base::Stream> Borrow(base::Stream& stream) {
    return {&stream, [](base::Stream*) {}};
  }

private:
  struct Inner;
  struct Callbacks;
  struct NativeMethods {
    STUB(UltraQueltoStreamCreate)
    STUB(UltraQueltoStreamDispose)
  };

  base::Stream& InnerStream() const;

  std::shared_ptr<Inner> inner_;
  void* context_;
  native::Stream* usmObzekt_;
};

}
