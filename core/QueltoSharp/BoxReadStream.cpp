#include "core/QueltoSharp/BoxReadStream.h"

#include <utility>

#include "core/QueltoSharp/WaveFormException.h"

namespace QueltoSharp {

BoxReadStream::~BoxReadStream() {
  try {
    Dispose();
  } catch (...) {
    // The container's stream failed to close; only an explicit Dispose can tell.
  }
}

void BoxReadStream::SetKeepInnerStream(bool keep) {
  keepInnerStream_ = keep;
  if (readStream_) readStream_->SetKeepInnerStream(keep);
}

int64_t BoxReadStream::Read(std::span<uint8_t> buffer) {
  int64_t done = Inner().Read(buffer);
  if (done < 0) throw WaveFormException("ReadStream.Read: " + base::EnumText(ViolentQueltoStreamError(done)));
  return done;
}

UltraQueltoStream& BoxReadStream::Inner() const {
  if (!innerStream_) throw base::IOException("The stream is closed");
  return *innerStream_;
}

void BoxReadStream::Dispose() {
  // The native stream first lets go of what it reads from, and is freed last.
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltBoxReaderCloseStream(nullptr, obzekt);
  auto container = std::exchange(readStream_, nullptr);
  innerStream_ = nullptr;
  if (container) container->Dispose();
}

}
