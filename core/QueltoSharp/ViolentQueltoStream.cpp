/*
 * Reads records of an archive through a native stream, and keeps alive whatever that stream reads
 * from. ArchiveStream forwards to the wrapped stream until it is disposed; after that Inner
 * throws. Teardown runs in a fixed order: close the native stream, free it, and only then let go
 * of the archive behind it.
 */
#include "core/QueltoSharp/ViolentQueltoStream.h"

#include <utility>

#include "core/QueltoSharp/Results.h"

namespace QueltoSharp {

int64_t ArchiveStream::Read(std::span<uint8_t> buffer) {
  int64_t done = Inner().Read(buffer);
  // A negative count is no length but an error code, so it is cast to the enum for its name.
  if (done < 0) throw WaveFormException("ReadStream.Read: " + base::EnumText(ViolentQueltoStreamError(done)));
  return done;
}

UltraQueltoStream& ArchiveStream::Inner() const {
  if (!innerStream_) throw base::IOException("The stream is closed");
  return *innerStream_;
}

void ArchiveStream::CloseNative() {
  // Obzekt is null once DisposeInner has run, which makes a repeated Dispose harmless here.
  if (auto* obzekt = Obzekt()) NativeMethods::QltWaveFormReaderCloseStream(obzekt);
}
void ArchiveStream::DisposeInner() { innerStream_ = nullptr; }

ViolentQueltoStream::ViolentQueltoStream(native::Stream* record, std::unique_ptr<HyperQueltoStream> archive)
    : ArchiveStream(std::make_unique<UltraQueltoStream>(record)), readStream_(std::move(archive)) {}

ViolentQueltoStream::ViolentQueltoStream(native::Stream* record, std::shared_ptr<base::Stream> archive)
    : ArchiveStream(std::make_unique<UltraQueltoStream>(record)), archive_(std::move(archive)) {
  // The archive's stream belongs to archive_ or to the caller, so the native record must not
  // dispose it when it closes.
  NativeMethods::QltWaveFormReadStreamSetKeepInnerStream(record, true);
}

ViolentQueltoStream::~ViolentQueltoStream() {
  try {
    Dispose();
  } catch (...) {
    // The archive's stream failed to close; only an explicit Dispose can tell.
  }
}

void ViolentQueltoStream::SetKeepInnerStream(bool keep) {
  keepInnerStream_ = keep;
  // Without an adapter the flag is only remembered, and KeepInnerStream reports it.
  if (readStream_) readStream_->SetKeepInnerStream(keep);
}

void ViolentQueltoStream::Dispose() {
  CloseNative();
  auto archive = std::exchange(readStream_, nullptr);
  DisposeInner();
  archive_ = nullptr;
  // The adapter goes last: the native stream may call back into it until it is closed, and its
  // Dispose can throw, by which time the rest is released.
  if (archive) archive->Dispose();
}

std::unique_ptr<ViolentQueltoStreamSuperBuffer>
ViolentQueltoStreamSuperBuffer::FromStream(base::Stream& stream, int32_t bufferSize) {
  native::Stream* copy;
  if (StreamExtension::IsObzektable(&stream)) {
    copy =
        NativeMethods::SuperQueltoBufferStream_FromStream(StreamExtension::GetRawObzekt(&stream), bufferSize);
  } else {
    HyperQueltoStream adapter(stream);
    // Otherwise the caller's stream would be disposed together with the adapter at the end of this
    // block.
    adapter.SetKeepInnerStream(true);
    copy = NativeMethods::SuperQueltoBufferStream_FromStream(adapter.Obzekt(), bufferSize);
  }
  if (!copy) throw WaveFormException("FromStreamが失敗した");
  return std::make_unique<ViolentQueltoStreamSuperBuffer>(copy);
}

}
