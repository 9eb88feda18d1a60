// Archives as a stranger could make them: bare bytes for header and footer, and any index over any blocks
// under good marks without a key, so that the entries, the block lengths and the unpacker see it too.

#include <cstring>
#include <span>
#include <vector>

#include "native/api/Entries.h"
#include "native/archives/Archive.h"
#include "native/streams/Stream.h"

using namespace native;

namespace {

void Open(std::vector<uint8_t> bytes) {
  MemoryStream archive(std::move(bytes));
  auto* reader = QltWaveFormReaderCreate();
  QltWaveFormReaderEnableHashCheck(reader, false);
  if (!Failed(QltWaveFormReaderLoadHeader(reader, &archive))) {
    QltWaveFormReaderScanDataBlock(reader, &archive, nullptr, nullptr);
    if (auto* record = QltWaveFormReaderGetStream(reader, 0, &archive)) {
      uint8_t buffer[100];
      KomStreamSeek(record, -10, SEEK_ORIGIN::END);
      KomStreamRead(record, buffer, 1, sizeof buffer);
      KomStreamDispose(record);
    }
    for (int32_t i = 0; i < QltWaveFormReaderId3GetTagCount(reader); ++i) {
      auto* content = QltWaveFormReaderId3GetContent(reader, i);
      int32_t size = QltWaveFormReaderId3GetFrameSize(reader, i);
      if (size > 0 && content[size - 1] == 1) QltWaveFormReaderId3FindTagById(reader, 0);
    }
  }
  QltWaveFormReaderDispose(reader);
}

void Append(std::vector<uint8_t>& bytes, std::span<const uint8_t> more) {
  bytes.insert(bytes.end(), more.begin(), more.end());
}

}

// The first byte splits the rest into blocks' content and index; the second counts the entries.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Open({data, data + size});
  if (size < 2) return 0;
  std::span rest(data + 2, size - 2);
  auto content = rest.first(std::min<size_t>(data[0], rest.size())), index = rest.subspan(content.size());

  Seal seal;
  ArchiveHeader header{.encode = ENCODE::PLAIN, .blockSize = uint32_t(LeastBlockSize)};
  MakeHeader(header, nullptr, seal);
  std::vector<uint8_t> archive;
  uint8_t mark[Seal::MarkSize];
  Append(archive, BytesOf(header));
  std::vector<uint8_t> output(content.begin(), content.end());
  seal.Close(archive.size(), {}, content, output.data(), mark);
  Append(archive, output), Append(archive, mark);

  ArchiveFooter footer{.index = int64_t(archive.size()), .recordCount = data[1]};
  footer.checksum = FooterChecksum(header, footer);
  output.assign(index.begin(), index.end());
  seal.Close(archive.size(), IndexHeader(header, footer), index, output.data(), mark);
  Append(archive, output), Append(archive, mark), Append(archive, BytesOf(footer));
  Open(archive);
  return 0;
}
