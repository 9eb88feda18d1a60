/*
 * Drives a native box reader through an adapter around the caller's stream, and gives each content
 * stream an adapter of its own.
 */
#include "core/QueltoSharp/Archives/BoxReader.h"

#include <algorithm>
#include <utility>

namespace QueltoSharp {

BoxReader::BoxReader(std::shared_ptr<base::Stream> stream) : stream_(std::move(stream)) {
  stream_.SetKeepInnerStream(true);
  obzekt_ = NativeMethods::QltBoxReaderCreate(stream_.Obzekt());
}

std::unique_ptr<BoxReadStream> BoxReader::GetStream(QLT_BOX_INFO& info,
                                                    std::shared_ptr<base::Stream> stream) {
  auto adapter = std::make_unique<HyperQueltoStream>(std::move(stream));
  auto* box = NativeMethods::QltBoxReaderGetStream(obzekt_, &info, adapter->Obzekt());
  return std::make_unique<BoxReadStream>(box, std::move(adapter));
}

int64_t BoxReader::ReadCurrentBox(std::span<uint8_t> buffer, int64_t zise) {
  auto length = int64_t(buffer.size());
  // For a 16-byte buffer, a size of 0 asks for 16 bytes, 10 for 10, and 40 is cut to 16.
  return NativeMethods::QltBoxReaderReadCurrentBox(obzekt_, buffer.data(),
                                                   zise < 1 ? length : std::min(zise, length));
}

void BoxReader::Dispose() {
  // The native reader goes before the adapter it reads through.
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltBoxReaderDispose(obzekt);
  stream_.Dispose();
}

}
