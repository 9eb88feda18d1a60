#pragma once

#include <memory>

#include "core/QueltoSharp/Archives/ArchiveStream.h"

namespace QueltoSharp {

// The content of one box, read while the container's stream stays open behind it. It doesn't need the reader
// that it came from. Unless KeepInnerStream is set, the container's stream is disposed with it.
class BoxReadStream : public ArchiveStream {
public:
  BoxReadStream(native::Stream* box, std::unique_ptr<HyperQueltoStream> container)
      : ArchiveStream(std::make_unique<UltraQueltoStream>(box), std::move(container)) {}

  void Dispose() override {
    NativeMethods::QltBoxReaderCloseStream(nullptr, Obzekt());
    Release();
  }

private:
  struct NativeMethods {
    STUB(QltBoxReaderCloseStream)
  };
};

}
