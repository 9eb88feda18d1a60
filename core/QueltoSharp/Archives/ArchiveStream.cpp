/*
 * Forwards reads to the native stream, turning a negative count or use after release into an
 * exception.
 */
#include "core/QueltoSharp/Archives/ArchiveStream.h"

#include <utility>

namespace QueltoSharp {

int64_t ArchiveStream::Read(std::span<uint8_t> buffer) {
  int64_t done = Inner().Read(buffer);
  if (done < 0) throw WaveFormException("ReadStream.Read: " + base::EnumText(ViolentQueltoStreamError(done)));
  return done;
}

UltraQueltoStream& ArchiveStream::Inner() const {
  if (!innerStream_) throw base::IOException("The stream is closed");
  return *innerStream_;
}

void ArchiveStream::SetKeepInnerStream(bool keep) {
  keepInnerStream_ = keep;
  if (readStream_) readStream_->SetKeepInnerStream(keep);
}

void ArchiveStream::Release() {
  // The native stream reads through the adapter, so it goes first; the exchange keeps a repeated
  // call from disposing the adapter twice.
  innerStream_ = nullptr;
  if (auto source = std::exchange(readStream_, nullptr)) source->Dispose();
}

}
