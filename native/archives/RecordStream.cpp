/*
 * Reads one record of an archive as a stream of its own, with seeking. A read is cut into blocks;
 * each is located, fetched together with its mark, checked and deciphered, and unpacked if it was
 * packed. A block that is wanted only in part is kept for the next read, while a whole one goes
 * straight into the caller's buffer. The archive is only referred to, and its lifeline tells
 * whether it may still be touched.
 */
#include "native/archives/RecordStream.h"

#include <zstd.h>

#include <cstring>
#include <limits>

#include "native/api/Entries.h"

namespace native {
namespace {

constexpr int64_t Damaged = int64_t(ViolentQueltoStreamError::ChecksumIncorrect);

// Null for any other kind of stream, and for null, so the functions at the end answer false or do
// nothing there.
RecordStream* AsRecord(Stream* stream) { return dynamic_cast<RecordStream*>(stream); }
const RecordStream* AsRecord(const Stream* stream) { return dynamic_cast<const RecordStream*>(stream); }

}

// Defined here, where zstd's header is known; the class itself gets by with a forward declaration.
void RecordStream::Free::operator()(ZSTD_DCtx_s* context) const { ZSTD_freeDCtx(context); }

// The seal must be declared before the flag in the class: members are built in that order, and
// opening the seal fills the one while it sets the other.
RecordStream::RecordStream(const ArchiveHeader& header, const KeyContext* key,
                           const QLT_WAVEFORM_RECORD& record, Stream& archive)
    : record_(record), blockSize_(header.blockSize), archive_(archive), archiveLife_(archive.Lifeline()),
      hasKey_(!Failed(OpenSeal(header, key, seal_))) {}

int64_t RecordStream::Read(uint8_t* buffer, int64_t count) {
  if (!IsOpen()) return -1;
  if (!hasKey_) return int64_t(ViolentQueltoStreamError::CryptoFailed);
  int64_t done = 0;
  // With blocks of 100, a record of 250 and position 150, a read of 100 takes 50 bytes from the
  // kept block 1, then loads block 2, whose 50 bytes are wanted whole, directly into the buffer.
  while (done < count && position_ < record_.Length) {
    int64_t block = position_ / blockSize_, within = position_ % blockSize_;
    int64_t length = BlockLength(record_, blockSize_, block);
    int64_t step = std::min(count - done, length - within);
    if (block == loaded_ || step < length) {
      if (block != loaded_) {
        // Forgets the old block first: a failed load may leave half of a new one in the buffer.
        loaded_ = -1;
        block_.resize(size_t(length));
        // What was read before is good; the failure comes back with the next read.
        if (int64_t failure = Load(block, block_.data())) return done > 0 ? done : failure;
        loaded_ = block;
      }
      std::memcpy(buffer + done, block_.data() + within, size_t(step));
    } else if (int64_t failure = Load(block, buffer + done)) {
      return done > 0 ? done : failure;
    }
    done += step, position_ += step;
  }
  return done;
}

int64_t RecordStream::Load(int64_t block, uint8_t* output) {
  int64_t place = 0, stored = 0;
  if (int64_t failure = Find(block, place, stored)) return failure;
  auto length = size_t(BlockLength(record_, blockSize_, block));
  stored_.resize(size_t(stored + Seal::MarkSize));
  if (int64_t failure = ReadArchive(place, stored_.data(), int64_t(stored_.size()))) return failure;

  std::span<const uint8_t> content(stored_.data(), size_t(stored));
  // Only the length tells whether a block was packed; one that didn't shrink is stored as it was.
  bool isPacked = content.size() < length;
  // A packed block is deciphered in place, since the output is needed for its unpacked bytes. The
  // mark is checked before zstd sees anything.
  if (!seal_.Break(uint64_t(place), {}, content, stored_.data() + stored, isPacked ? stored_.data() : output))
    return Damaged;
  if (isPacked) {
    if (!unpacker_) unpacker_.reset(ZSTD_createDCtx());
    if (!unpacker_) return -1;
    if (ZSTD_decompressDCtx(unpacker_.get(), output, length, content.data(), content.size()) != length)
      return Damaged;
  }
  // Only the next block in order counts. After blocks 0, 2, 1 the sum covers 0 and 1, and the
  // comparison waits until block 2 is loaded again.
  if (checksSum && IsCompressed() && block == summed_) {
    // A failed block isn't counted, so that it fails again when it is read again.
    uint64_t sum = AddToSum(sum_, {output, length});
    if (block + 1 == record_.BlockCount && uint32_t(sum) != record_.InputCC) return Damaged;
    sum_ = sum, ++summed_;
  }
  return 0;
}

int64_t RecordStream::Find(int64_t block, int64_t& place, int64_t& stored) {
  if (!IsCompressed()) {
    // Stored blocks all take the same room but the last, so no table is needed.
    place = record_.Offset + block * (blockSize_ + Seal::MarkSize);
    stored = BlockLength(record_, blockSize_, block);
    return 0;
  }
  // The table stands at the record's end and gives each block's length with its mark. Offset 1000,
  // archive length 118 and lengths 60 and 50 put the table at 1110 and give the places 1000, 1060
  // and 1110. A lone block has no table and fills the whole archive length. If reading fails, the
  // places stay empty and the next call tries again.
  if (places_.empty()) {
    std::vector<uint32_t> lengths(size_t(record_.BlockCount), uint32_t(record_.ArchiveLength));
    if (record_.BlockCount > 1) {
      auto bytes = int64_t(lengths.size() * sizeof lengths[0]);
      int64_t table = record_.Offset + record_.ArchiveLength - bytes;
      if (int64_t failure = ReadArchive(table, reinterpret_cast<uint8_t*>(lengths.data()), bytes))
        return failure;
    }
    places_.push_back(record_.Offset);
    for (uint32_t length : lengths) places_.push_back(places_.back() + length);
  }
  place = places_[size_t(block)];
  stored = places_[size_t(block) + 1] - place - Seal::MarkSize;
  // A length from the table is held to what a block can have before any buffer is sized by it.
  return stored > 0 && stored <= BlockLength(record_, blockSize_, block) ? 0 : Damaged;
}

int64_t RecordStream::ReadArchive(int64_t place, uint8_t* buffer, int64_t count) {
  // Seeks every time, because others may have moved the archive's stream in between.
  if (archive_.Seek(place, SEEK_ORIGIN::BEGIN) != place) return -1;
  return archive_.ReadFully(buffer, count) == count ? 0 : -1;
}

int64_t RecordStream::Seek(int64_t offset, SEEK_ORIGIN origin) {
  int64_t from = origin == SEEK_ORIGIN::END ? record_.Length : origin == SEEK_ORIGIN::CURRENT ? position_ : 0;
  // The checks come before the sum, which therefore can't overflow. A place behind the end is
  // allowed; reads there give 0.
  if (!IsOpen() || offset < -from || offset > std::numeric_limits<int64_t>::max() - from) return -1;
  return position_ = from + offset;
}

void RecordStream::Close() {
  // Closing twice does nothing the second time, as the lifeline has been dropped by then.
  if (IsOpen() && !keepsArchive) archive_.Close();
  archiveLife_.reset();
}

// Answers with the new setting, so false also comes back when the check was switched off as asked.
bool QltWaveFormReadStreamEnableHashCheck(Stream* stream, bool enable) {
  auto* record = AsRecord(stream);
  return record && (record->checksSum = enable);
}
bool QltWaveFormReadStreamHashCheckEnabled(const Stream* stream) {
  auto* record = AsRecord(stream);
  return record && record->checksSum;
}
void QltWaveFormReadStreamSetKeepInnerStream(Stream* stream, bool keep) {
  if (auto* record = AsRecord(stream)) record->keepsArchive = keep;
}
bool QltWaveFormReadStreamKeepInnerStream(const Stream* stream) {
  auto* record = AsRecord(stream);
  return record && record->keepsArchive;
}

}
