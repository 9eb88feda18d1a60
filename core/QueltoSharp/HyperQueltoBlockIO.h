#pragma once

#include <memory>

#include "core/QueltoSharp/IObzektableStream.h"
#include "core/QueltoSharp/Stub.h"

namespace QueltoSharp {

// Gives a native reader bytes by their place in a stream of the game, which stays the caller's.
class HyperQueltoBlockIO {
public:
  explicit HyperQueltoBlockIO(std::shared_ptr<base::Stream> stream);
  ~HyperQueltoBlockIO() { Dispose(); }
  HyperQueltoBlockIO(const HyperQueltoBlockIO&) = delete;

  native::BlockIO* Obzekt() const { return umbObzekt_; }
  void Dispose();

private:
  struct Callbacks;
  struct NativeMethods {
    STUB(UltraQueltoBlockIOCreate)
    STUB(UltraQueltoBlockIODispose)
  };

  std::shared_ptr<base::Stream> innerStream_;
  void* context_;
  native::BlockIO* umbObzekt_;
};

}
