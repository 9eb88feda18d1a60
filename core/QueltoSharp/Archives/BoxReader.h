#pragma once

// Walks through a container of boxes:
//
//   BoxReader reader(stream);
//   QLT_BOX_INFO box;
//   while (reader.Read(box) == BOX_READER_RESULT::OK) …

#include <memory>
#include <span>

#include "core/QueltoSharp/Archives/BoxReadStream.h"

namespace QueltoSharp {

using native::BOX_READER_RESULT;
using native::QLT_BOX_INFO;

class BoxReader {
public:
  // The stream stays the caller's.
  explicit BoxReader(std::shared_ptr<base::Stream> stream);
  ~BoxReader() { Dispose(); }
  BoxReader(const BoxReader&) = delete;

  // The next box, EOF_ behind the last one.
  BOX_READER_RESULT Read(QLT_BOX_INFO& info) { return NativeMethods::QltBoxReaderRead(obzekt_, &info); }
  // The content of a box as a stream over `stream`, which must hold the same container. When the box
  // doesn't lie in there, every read of it fails.
  std::unique_ptr<BoxReadStream> GetStream(QLT_BOX_INFO& info, std::shared_ptr<base::Stream> stream);
  // The beginning of the current box's content; a size below 1 means the whole buffer. The number of bytes
  // read, negative for a failure, and when the last Read gave no box.
  int64_t ReadCurrentBox(std::span<uint8_t> buffer, int64_t zise = 0);

  void Dispose();

private:
  struct NativeMethods {
    STUB(QltBoxReaderCreate)
    STUB(QltBoxReaderDispose)
    STUB(QltBoxReaderRead)
    STUB(QltBoxReaderGetStream)
    STUB(QltBoxReaderReadCurrentBox)
  };

  HyperQueltoStream stream_;
  native::BoxReader* obzekt_;
};

}
