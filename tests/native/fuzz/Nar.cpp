// Any directory over any records, under a good checksum, so that entries and unpackers see it too.

#include <algorithm>
#include <cstring>
#include <vector>

#include "native/Nar.h"
#include "native/Stream.h"
#include "native/api/Entries.h"

using namespace native;

// The first byte counts the entries, the rest is directory and records.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  MemoryStream bare({data, data + size});
  NarReaderScanDataBlockDirect(&bare);
  if (size < 1) return 0;
  std::vector<NAR_RECORD> directory(std::min<size_t>(data[0], (size - 1) / sizeof(NAR_RECORD)));
  if (!directory.empty()) std::memcpy(directory.data(), data + 1, directory.size() * sizeof(NAR_RECORD));
  auto header = MakeNarHeader(directory);
  auto* bytes = reinterpret_cast<const uint8_t*>(&header);
  std::vector<uint8_t> archive(bytes, bytes + sizeof header);
  archive.insert(archive.end(), data + 1, data + size);
  MemoryStream stream(std::move(archive));
  NarReaderScanDataBlockDirect(&stream);
  return 0;
}
