#pragma once

// Native readers and writers work on handles of the library. When the bytes lie in a stream of the game
// instead, an adapter gives them a handle that calls back into that stream, on the thread of the native call.
//
// A stream that fails inside a callback makes the native operation fail. Flushing and closing have no answer
// to fail with: what they threw comes out of Dispose, so whoever writes through an adapter disposes it
// himself.

#include <memory>

#include "core/QueltoSharp/IObzektableStream.h"
#include "core/QueltoSharp/Stub.h"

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
  void Dispose();

  static std::shared_ptr<base::Stream> Borrow(base::Stream& stream) {
    return std::shared_ptr<base::Stream>(std::shared_ptr<void>(), &stream);
  }

private:
  struct Inner;
  struct Callbacks;
  struct NativeMethods {
    STUB(UltraQueltoStreamCreate)
    STUB(UltraQueltoStreamDispose)
  };

  std::shared_ptr<Inner> inner_;
  void* context_;
  native::Stream* usmObzekt_;
};

}
