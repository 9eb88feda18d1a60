// Any bytes as an archive: as they are, and with a good checksum, so that entries and unpackers see them too.

#include <algorithm>
#include <cstring>
#include <vector>

#include "native/api/Entries.h"
#include "native/archives/Nar.h"
#include "native/streams/Stream.h"

using namespace native;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  std::vector<uint8_t> archive(data, data + size);
  MemoryStream bare(archive);
  NarReaderScanDataBlockDirect(&bare);

  NarHeader header;
  if (size < sizeof header) return 0;
  std::memcpy(&header, data, sizeof header);
  std::vector<NAR_RECORD> directory(
      std::min(header.recordCount, (size - sizeof header) / sizeof(NAR_RECORD)));
  std::copy_n(data + sizeof header, directory.size() * sizeof(NAR_RECORD),
              reinterpret_cast<uint8_t*>(directory.data()));
  header = MakeNarHeader(directory);
  std::memcpy(archive.data(), &header, sizeof header);
  MemoryStream mended(std::move(archive));
  NarReaderScanDataBlockDirect(&mended);
  return 0;
}
