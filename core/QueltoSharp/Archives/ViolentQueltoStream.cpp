/*
 * Opens and closes two kinds of stream: a record that is read from its archive on demand, and a
 * copy held in native memory. Both close the native handle first and call Release afterwards,
 * because the wrapper still has to supply that handle.
 */
#include "core/QueltoSharp/Archives/ViolentQueltoStream.h"

#include <utility>

namespace QueltoSharp {
namespace {

struct NativeMethods {
  STUB(QltWaveFormReaderCloseStream)
  STUB(QltWaveFormReadStreamEnableHashCheck)
  STUB(QltWaveFormReadStreamHashCheckEnabled)
  STUB(QltWaveFormReadStreamSetKeepInnerStream)
  STUB(SuperQueltoBufferStream_FromStream)
};

}

ViolentQueltoStream::ViolentQueltoStream(native::Stream* record, std::unique_ptr<HyperQueltoStream> archive)
    : ArchiveStream(std::make_unique<UltraQueltoStream>(record), std::move(archive)) {}

ViolentQueltoStream::ViolentQueltoStream(native::Stream* record, std::shared_ptr<base::Stream> archive)
    : ArchiveStream(std::make_unique<UltraQueltoStream>(record)), archive_(std::move(archive)) {
  // The archive belongs to its owner, so closing the record must leave it open.
  NativeMethods::QltWaveFormReadStreamSetKeepInnerStream(record, true);
}

bool ViolentQueltoStream::HashCheck() const {
  return NativeMethods::QltWaveFormReadStreamHashCheckEnabled(Obzekt());
}
void ViolentQueltoStream::SetHashCheck(bool check) {
  NativeMethods::QltWaveFormReadStreamEnableHashCheck(Obzekt(), check);
}

void ViolentQueltoStream::Dispose() {
  NativeMethods::QltWaveFormReaderCloseStream(Obzekt());
  // This may be the last reference to the archive, so it is dropped only after the record that
  // reads from it is closed.
  archive_ = nullptr;
  Release();
}

void ViolentQueltoStreamSuperBuffer::Dispose() {
  NativeMethods::QltWaveFormReaderCloseStream(Obzekt());
  Release();
}

std::unique_ptr<ViolentQueltoStreamSuperBuffer>
ViolentQueltoStreamSuperBuffer::FromStream(base::Stream& stream, int32_t bufferSize) {
  native::Stream* copy;
  // A stream with a native handle is copied straight from it; any other needs an adapter, but only
  // while the copy is made.
  if (StreamExtension::IsObzektable(&stream)) {
    copy =
        NativeMethods::SuperQueltoBufferStream_FromStream(StreamExtension::GetRawObzekt(&stream), bufferSize);
  } else {
    HyperQueltoStream adapter(stream);
    adapter.SetKeepInnerStream(true);
    copy = NativeMethods::SuperQueltoBufferStream_FromStream(adapter.Obzekt(), bufferSize);
  }
  // Both branches end here, so a failed copy never gets a wrapper.
  if (!copy) throw WaveFormException("FromStreamが失敗した");
  return std::make_unique<ViolentQueltoStreamSuperBuffer>(copy);
}

}
