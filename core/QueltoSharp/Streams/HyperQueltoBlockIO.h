#pragma once

#include <memory>

#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Streams/IObzektableStream.h"

namespace QueltoSharp {

// Gives a native reader bytes by their place in a stream of the game, which stays the caller's.
class HyperQueltoBlockIO {
public:
  explicit HyperQueltoBlockIO(std::shared_ptr<base::Stream> stream);
  ~HyperQueltoBlockIO() { Dispose(); }
  HyperQueltoBlockIO(const HyperQueltoBlockIO&) = delete;

  native::BlockIO* Obzekt() const { return umbObzekt_; }

  // What the library's calls do. Both answer with the number of bytes; what isn't read is zero.
  int32_t Read(int64_t offset, std::span<uint8_t> buffer);
  int32_t Write(int64_t offset, std::span<const uint8_t> bytes);
  native::QLT_RESULT Flush();
  // Closes the stream, which Dispose never does.
  void Close();

  void Dispose();

private:
  struct Callbacks;
  struct NativeMethods {
    STUB(UltraQueltoBlockIOCreate)
    STUB(UltraQueltoBlockIODispose)
  };

  base::Stream& InnerStream() const;

  std::shared_ptr<base::Stream> innerStream_;
  void* context_;
  native::BlockIO* umbObzekt_;
};

}
