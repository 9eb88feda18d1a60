// Any bytes as a picture file, and one built chunk by chunk: the input chooses names and contents, the
// checksums are made right, since no file with wrong ones gets past the first chunk.

#include <zlib.h>

#include <algorithm>
#include <memory>
#include <span>
#include <vector>

#include "native/api/Entries.h"
#include "native/streams/Stream.h"

using namespace native;

namespace {

struct Sink : Stream {
  // Claims that everything was written, so that the reader never stops because of its output.
  int64_t Write(const uint8_t*, int64_t count) override { return count; }
};

void Read(std::vector<uint8_t> file) {
  MemoryStream input(std::move(file));
  Sink output;
  PNG_STRUCT info{"Setting", 1};
  QltReadPNG(&info, &input, &output);
}

void Put(std::vector<uint8_t>& file, uint32_t number) {
  // Highest byte first, as PNG wants it: 258 becomes 0, 0, 1, 2.
  for (int shift = 24; shift >= 0; shift -= 8) file.push_back(uint8_t(number >> shift));
}
void Chunk(std::vector<uint8_t>& file, const char* name, std::span<const uint8_t> content) {
  Put(file, uint32_t(content.size()));
  // Taken behind the length, because the checksum covers the name and the content but not the
  // length, which in turn counts the content only.
  size_t from = file.size();
  file.insert(file.end(), name, name + 4);
  file.insert(file.end(), content.begin(), content.end());
  Put(file, uint32_t(crc32(0, file.data() + from, uInt(file.size() - from))));
}

}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static constexpr const char* Names[] = {"IHDR", "iTXt", "IDAT", "IEND", "PLTE", "tEXt", "zTXt", "vkRd"};
  static constexpr uint8_t Signature[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'};
  std::vector<uint8_t> file(std::begin(Signature), std::end(Signature));
  std::span rest(data, size);
  // Two bytes describe a chunk: 0x82 and 3 mean Names[130 % 8], which is IDAT, with the next three
  // bytes packed. Every round uses up at least these two, so the loop ends.
  while (rest.size() > 2) {
    const char* name = Names[rest[0] % 8];
    bool pack = rest[0] & 0x80;
    // The announced length is cut to what is left, so the last chunk may be shorter.
    auto content = rest.subspan(2, std::min<size_t>(rest[1], rest.size() - 2));
    std::vector<uint8_t> packed;
    if (pack) {
      uLong length = compressBound(uLong(content.size()));
      packed.resize(length);
      compress2(packed.data(), &length, content.data(), uLong(content.size()), 1);
      // compress2 puts the real size into `length`, and the unused rest of the bound is cut off.
      packed.resize(length);
    }
    Chunk(file, name, pack ? std::span<const uint8_t>(packed) : content);
    rest = rest.subspan(2 + content.size());
  }
  Read({data, data + size});
  Read(std::move(file));
  return 0;
}
