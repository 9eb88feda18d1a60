#include "core/QueltoSharp/Streams/LargeRead.h"

#include <memory>

#include <sys/mman.h>

namespace QueltoSharp {

namespace {

constexpr int64_t LargePage = 2 << 20;
// A stream may claim any length; this is all that its word alone gets.
constexpr int64_t MostTrusted = 64 << 20;

}

base::List<uint8_t> ReadLarge(base::Stream& stream) {
  int64_t rest = stream.CanSeek() ? stream.Length() - stream.Position() : 0;
  if (rest < LargePage || rest > MostTrusted) return base::ReadToEnd(stream);

  auto bytes = base::List<uint8_t>::Empty(std::size_t(rest));
  void* pages = bytes.data();
  auto room = std::size_t(rest);
  // Only advice: where it isn't taken, the pages are small.
  if (std::align(LargePage, 1, pages, room)) madvise(pages, room, MADV_HUGEPAGE);
  bytes.resize(std::size_t(rest));

  std::size_t used = 0;
  while (used < bytes.size()) {
    int64_t count = stream.Read(std::span<uint8_t>(bytes).subspan(used));
    if (count < 0) throw base::IOException("Reading failed with " + std::to_string(count));
    if (count == 0) break;
    used += std::size_t(count);
  }
  bytes.resize(used);
  return bytes;
}

}
