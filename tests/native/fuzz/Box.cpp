// Any bytes as a container of boxes.

#include "native/api/Entries.h"
#include "native/streams/Stream.h"

using namespace native;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  MemoryStream source({data, data + size});
  auto* reader = QltBoxReaderCreate(&source);
  QLT_BOX_INFO box;
  uint8_t buffer[20];
  while (QltBoxReaderRead(reader, &box) == BOX_READER_RESULT::OK) {
    // The same box is read in two ways, through the reader and then through a stream of its own,
    // at most 20 bytes each.
    QltBoxReaderReadCurrentBox(reader, buffer, sizeof buffer);
    auto* content = QltBoxReaderGetStream(reader, &box, &source);
    // A box that was reported as OK must have a stream, whatever its bytes say.
    if (!content) __builtin_trap();
    KomStreamRead(content, buffer, 1, sizeof buffer);
    QltBoxReaderCloseStream(nullptr, content);
    KomStreamDispose(content);
  }
  QltBoxReaderDispose(reader);
  return 0;
}
