/*
 * Steps through the headers of a RIFF file and reads a chunk's data on request. After a header the
 * stream stands at that chunk's data, and nextChunk_ holds the distance to the next header.
 * ReadData moves the stream and puts it back, so that Read can go on.
 */
#include "core/VoskAudio/RiffReader.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Stream.h"

namespace ツール {

bool RiffChunk::EqualsID(std::string_view id) const {
  if (id.size() != ID.size()) throw std::invalid_argument(std::string(id) + " : 4文字じゃない");
  return std::equal(id.begin(), id.end(), ID.begin());
}

std::optional<RiffChunk> RiffReader::Read() {
  if (!isOpen_) {
    stream_.open(fileInfo_, std::ios::binary);
    if (!stream_) throw base::FileNotFoundException(fileInfo_.string());
    isOpen_ = true;
    auto riff = ReadChunk();
    auto id = riff ? riff->ToString() : "";
    if (id != "RIFF") throw InvalidDataException(base::Format("RIFFじゃないくさい => {0}", id));
    // The kind of the file stands before the first chunk.
    nextChunk_ = 4;
    return riff;
  }
  // A chunk of 5 bytes makes this a step of 6: 5 + 5 % 2.
  stream_.seekg(nextChunk_, std::ios::cur);
  auto chunk = ReadChunk();
  // Data of odd length have one more byte behind them.
  if (chunk) nextChunk_ = int64_t(chunk->Size) + chunk->Size % 2;
  return chunk;
}

std::optional<RiffChunk> RiffReader::ReadChunk() {
  uint8_t head[8];
  if (!stream_.read(reinterpret_cast<char*>(head), sizeof head)) return std::nullopt;
  RiffChunk chunk{};
  std::copy_n(head, 4, chunk.ID.begin());
  // Lowest byte first: 0x10, 0x01, 0, 0 give 16 + 256 = 272. Sizes from 2^31 on turn negative and
  // are refused.
  chunk.Size = int32_t(head[4] | head[5] << 8 | head[6] << 16 | uint32_t(head[7]) << 24);
  if (chunk.Size < 0)
    throw InvalidDataException(base::Format("{0}の長さが{1}", chunk.ToString(), chunk.Size));
  chunk.DataOffset = stream_.tellg();
  return chunk;
}

std::vector<uint8_t> RiffReader::ReadData(const RiffChunk& chunk) {
  auto before = stream_.tellg();
  stream_.clear();
  stream_.seekg(0, std::ios::end);
  // Never reserves more than the file holds: if 1000 bytes are claimed and 300 are left, 300 are
  // read and the check below throws.
  auto held = std::clamp<int64_t>(int64_t(stream_.tellg()) - chunk.DataOffset, 0, std::max(chunk.Size, 0));
  std::vector<uint8_t> data(static_cast<std::size_t>(held));
  stream_.seekg(chunk.DataOffset);
  stream_.read(reinterpret_cast<char*>(data.data()), held);
  auto read = stream_.gcount();
  stream_.clear();
  stream_.seekg(before);
  if (read == chunk.Size) return data;
  throw InvalidDataException(base::Format("{0}要求したが{1}しか読めなかった", chunk.Size, int64_t(read)));
}

}
