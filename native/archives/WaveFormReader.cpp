/*
 * Opens an archive from its end: the footer leads to the sealed index, which holds the entries and
 * behind them the tags. Loading checks everything before it replaces what the reader holds, so
 * that the later steps can rely on the entries' numbers. Records are then found by index or name
 * and handed out as streams over the archive, or as copies in memory. A scan reads every block of
 * every record to see whether the archive is whole. The functions at the end wrap the class for
 * callers outside and check for null.
 */
#include <memory>
#include <unordered_map>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/archives/RecordStream.h"

namespace native {

// The index of an archive. The archive itself is handed in with each call that reads from it, so it may be
// closed in between.
class WaveFormReader {
public:
  // Leaves the reader as it was when it fails.
  WaveFormReaderResult Load(Stream& archive);
  // Reads all records, fillers included, and stops at the first failure.
  WaveFormReaderResult Scan(Stream& archive, ProgressProc progress, void* client) const;

  // The pointer leads into the reader's own list and holds only until the next successful load or
  // the reader's end.
  const QLT_WAVEFORM_RECORD* Find(int32_t index) const {
    return index >= 0 && size_t(index) < records.size() ? &records[size_t(index)] : nullptr;
  }
  // Fillers aren't in the map, so the name 0 finds nothing.
  const QLT_WAVEFORM_RECORD* Find(uint64_t name) const {
    auto place = places.find(name);
    return place == places.end() ? nullptr : &records[place->second];
  }
  const ArchiveTag* FindTag(int32_t index) const {
    return index >= 0 && size_t(index) < tags.size() ? &tags[size_t(index)] : nullptr;
  }
  // Null when the record is null, so that the answer of a failed search can be passed straight in.
  std::unique_ptr<RecordStream> Open(const QLT_WAVEFORM_RECORD* record, Stream* archive) const;

  // Used when the index is loaded and again for each stream that is opened, so it has to stay the
  // right one after loading.
  KeyContext key;
  ArchiveHeader header{};
  std::vector<QLT_WAVEFORM_RECORD> records;
  // From a name to the index in the list of records. The two are replaced together, or the indexes
  // would point at the wrong entries.
  std::unordered_map<uint64_t, uint32_t> places;
  std::vector<ArchiveTag> tags;
  // Handed to each stream when it is opened; streams that are already open keep their own setting.
  bool checksSums = true;
  bool loadsTags = true;
};

namespace {

// The most that one packed byte can stand for: four of them for a run of 128 KiB.
constexpr int64_t MostExpansion = 32 * 1024;

// False for a short read as well as for a failed one.
bool ReadAt(Stream& archive, int64_t place, void* buffer, int64_t count) {
  return archive.Seek(place, SEEK_ORIGIN::BEGIN) == place &&
         archive.ReadFully(static_cast<uint8_t*>(buffer), count) == count;
}

// Whether an entry fits into its archive. Afterwards a stream over it can rely on all its numbers.
bool IsSound(const QLT_WAVEFORM_RECORD& record, const ArchiveHeader& header, int64_t end) {
  // Compares with what is left behind the offset instead of adding offset and length, which could
  // overflow.
  if (record.Offset < int64_t(sizeof header) || record.ArchiveLength < 0 || record.Offset > end ||
      record.ArchiveLength > end - record.Offset || record.Length < 0) {
    return false;
  }
  // Rounds up without adding first: a length of 250 with blocks of 100 gives 2 + 1 = 3, and a
  // length of 0 gives none.
  int64_t blocks = record.Length / header.blockSize + (record.Length % header.blockSize != 0);
  // Every block has a mark, so the archive length limits their number, and the product below stays
  // within it.
  if (record.BlockCount != blocks || blocks > record.ArchiveLength / Seal::MarkSize) return false;
  int64_t whole = record.Length + blocks * Seal::MarkSize;
  // Without packing the length in the archive follows exactly from the content and the marks.
  if (!(record.Flags & uint32_t(WAVEFORM_RECORD_FLAG::COMPRESSED))) return record.ArchiveLength == whole;
  // Keeps a few packed bytes from claiming a huge content: 100 bytes in the archive allow a length
  // of at most 3309567.
  if (record.Length / MostExpansion > record.ArchiveLength) return false;
  // Four bytes for each block, and none at all for a single one: three blocks have a table of 12
  // bytes.
  int64_t table = blocks > 1 ? blocks * int64_t(sizeof(uint32_t)) : 0;
  // No packed block is longer than its content, so content, marks and table together are the most
  // there can be.
  return record.ArchiveLength >= table && record.ArchiveLength <= whole + table;
}

// Takes the tags off the front until nothing is left. A head with length 5 needs 13 bytes in all;
// with only 12 the whole list is refused. A length of 0 is a proper, empty tag.
bool ReadTags(std::span<const uint8_t> bytes, std::vector<ArchiveTag>& tags) {
  struct {
    uint32_t id, length;
  } head;
  while (!bytes.empty()) {
    if (bytes.size() < sizeof head) return false;
    // Copied, because a head may begin at any address, also one that isn't aligned for its
    // numbers.
    std::copy_n(bytes.data(), sizeof head, reinterpret_cast<uint8_t*>(&head));
    bytes = bytes.subspan(sizeof head);
    if (bytes.size() < head.length) return false;
    auto content = bytes.first(head.length);
    tags.push_back({head.id, {content.begin(), content.end()}});
    bytes = bytes.subspan(head.length);
  }
  return true;
}

}

// Goes from header to footer to index to entries, and each step uses only numbers that an earlier
// one has checked. The results are built aside and moved in at the end.
WaveFormReaderResult WaveFormReader::Load(Stream& archive) {
  ArchiveHeader newHeader{};
  ArchiveFooter footer;
  if (archive.Seek(0, SEEK_ORIGIN::BEGIN) != 0) return WaveFormReaderResult::FILE_CORRUPTED;
  int64_t headerSize = archive.ReadFully(reinterpret_cast<uint8_t*>(&newHeader), sizeof newHeader);
  if (headerSize < 0) return WaveFormReaderResult::FILE_CORRUPTED;
  // Gets the number of bytes that were read, so a file shorter than the header is judged there.
  if (auto result = CheckHeader(newHeader, headerSize); Failed(result)) return result;
  int64_t end = archive.Length() - int64_t(sizeof footer);
  // The sum covers header and footer together, so a footer that belongs to another header doesn't
  // pass.
  if (end < int64_t(sizeof newHeader) || !ReadAt(archive, end, &footer, sizeof footer) ||
      footer.checksum != FooterChecksum(newHeader, footer)) {
    return WaveFormReaderResult::FILE_CORRUPTED;
  }
  constexpr int64_t EntrySize = sizeof(QLT_WAVEFORM_RECORD);
  // The index must lie between header and footer and leave room for its mark.
  if (footer.index < int64_t(sizeof newHeader) || footer.index > end - Seal::MarkSize)
    return WaveFormReaderResult::NVALID_FORMAT;
  int64_t size = end - Seal::MarkSize - footer.index;
  // The count is limited by what fits into the index before memory is taken for it, and by what
  // the 32-bit count and indexes can express.
  if (footer.recordCount < 0 || footer.recordCount > std::min<int64_t>(size / EntrySize, INT32_MAX))
    return WaveFormReaderResult::NVALID_FORMAT;

  Seal seal;
  if (Failed(OpenSeal(newHeader, &key, seal))) return WaveFormReaderResult::FAILED;
  std::vector<uint8_t> index(size_t(size + Seal::MarkSize));
  if (!ReadAt(archive, footer.index, index.data(), int64_t(index.size())))
    return WaveFormReaderResult::FILE_CORRUPTED;
  std::span<uint8_t> content(index.data(), size_t(size));
  // Deciphers in place. The place of the index and the data made of header and footer must be the
  // same as when the writer closed the seal.
  if (!seal.Break(uint64_t(footer.index), IndexHeader(newHeader, footer), content, index.data() + size,
                  content.data())) {
    return WaveFormReaderResult::CHECKSUM_ERROR;
  }

  std::vector<QLT_WAVEFORM_RECORD> newRecords(size_t(footer.recordCount));
  auto entries = content.first(newRecords.size() * size_t(EntrySize));
  // The entries are copied byte for byte, so the layout of the record type is the archive's format
  // and can't change without breaking it.
  std::copy(entries.begin(), entries.end(), reinterpret_cast<uint8_t*>(newRecords.data()));
  std::unordered_map<uint64_t, uint32_t> newPlaces;
  newPlaces.reserve(newRecords.size());
  // Entries that share their blocks would let a small file ask for any amount of work.
  int64_t unclaimed = footer.index;
  for (auto& record : newRecords) {
    auto place = uint32_t(&record - newRecords.data());
    // Any number of entries may have no name; a name that is there twice is an error.
    bool isNew = !record.Name || newPlaces.emplace(record.Name, place).second;
    // An entry's sequence must be its own index, just as the commit numbers them.
    if (!isNew || record.Sequence != place || !IsSound(record, newHeader, footer.index))
      return WaveFormReaderResult::INVALID_RECORD;
    unclaimed -= record.ArchiveLength;
    if (unclaimed < 0) return WaveFormReaderResult::INVALID_RECORD;
  }
  std::vector<ArchiveTag> newTags;
  // When tags aren't wanted they aren't looked at, so mistakes in them go unnoticed and the list
  // becomes empty.
  if (loadsTags && !ReadTags(content.subspan(entries.size()), newTags))
    return WaveFormReaderResult::NVALID_FORMAT;

  // From here on nothing can be refused. Record and tag pointers handed out before are no longer
  // valid.
  header = newHeader;
  records = std::move(newRecords), places = std::move(newPlaces), tags = std::move(newTags);
  return WaveFormReaderResult::OK;
}

std::unique_ptr<RecordStream> WaveFormReader::Open(const QLT_WAVEFORM_RECORD* record, Stream* archive) const {
  if (!record || !archive || !archive->CanRead() || !archive->CanSeek()) return nullptr;
  // The stream keeps its own copy of the entry, so loading another index doesn't change it.
  auto stream = std::make_unique<RecordStream>(header, &key, *record, *archive);
  stream->checksSum = checksSums;
  return stream;
}

WaveFormReaderResult WaveFormReader::Scan(Stream& archive, ProgressProc progress, void* client) const {
  int64_t current = 0, total = 0;
  // Counts blocks and not bytes, to match the one step of progress that follows each read.
  for (auto& record : records) total += record.BlockCount;
  std::vector<uint8_t> block;
  for (auto& record : records) {
    auto stream = Open(&record, &archive);
    if (!stream) return WaveFormReaderResult::FAILED;
    // The same archive has to serve the next record.
    stream->keepsArchive = true;
    // As large as the record's first block, so each read gives just one: a length of 250 with
    // blocks of 100 is read as 100, 100, 50 and then 0. An empty record answers 0 at once.
    block.resize(size_t(BlockLength(record, header.blockSize, 0)));
    while (true) {
      int64_t done = stream->Read(block.data(), int64_t(block.size()));
      if (done == 0) break;
      // Such a failure has to be told apart from the others, as it means that the archive was read
      // but its content is wrong.
      if (done == int64_t(ViolentQueltoStreamError::ChecksumIncorrect))
        return WaveFormReaderResult::CHECKSUM_ERROR;
      if (done == int64_t(ViolentQueltoStreamError::CryptoFailed)) return WaveFormReaderResult::FAILED;
      if (done < 0) return WaveFormReaderResult::FILE_CORRUPTED;
      if (progress) progress(++current, total, client);
    }
  }
  return WaveFormReaderResult::OK;
}

namespace {

// The type of the key chooses the search: a 32-bit number is an index, a 64-bit one a name. The
// caller owns the stream, which by default closes the archive when it is closed.
template <class Key> Stream* OpenRecord(WaveFormReader* reader, Key key, Stream* archive) {
  if (!reader) return nullptr;
  return Try<Stream*>(nullptr, [&] { return reader->Open(reader->Find(key), archive).release(); });
}

// All of the record, so that the archive may close.
template <class Key> Stream* CopyRecord(WaveFormReader* reader, Key key, Stream* archive) {
  if (!reader) return nullptr;
  return Try<Stream*>(nullptr, [&]() -> Stream* {
    auto stream = reader->Open(reader->Find(key), archive);
    if (!stream) return nullptr;
    // The archive belongs to the caller and stays open, here also when reading fails.
    stream->keepsArchive = true;
    std::vector<uint8_t> bytes;
    // Any failure on the way gives null and never a shortened copy. The memory stream takes over
    // the bytes.
    return ReadToEnd(*stream, reader->header.blockSize, bytes) ? new MemoryStream(std::move(bytes)) : nullptr;
  });
}

}

WaveFormReader* QltWaveFormReaderCreate() {
  return Try<WaveFormReader*>(nullptr, [] { return new WaveFormReader; });
}
void QltWaveFormReaderDispose(WaveFormReader* reader) { delete reader; }

// Null puts an empty key in place. The index that is already loaded stays as it is.
WaveFormReaderResult QltWaveFormReaderSetCryptoKey(WaveFormReader* reader, const KeyContext* key) {
  if (!reader) return WaveFormReaderResult::FAILED;
  return Try(WaveFormReaderResult::FAILED,
             [&] { return reader->key = key ? *key : KeyContext(), WaveFormReaderResult::OK; });
}
WaveFormReaderResult QltWaveFormReaderLoadHeader(WaveFormReader* reader, Stream* archive) {
  if (!reader || !archive) return WaveFormReaderResult::FAILED;
  return Try(WaveFormReaderResult::FAILED, [&] { return reader->Load(*archive); });
}
// Goes in the order of the index and stops with FAILED as soon as the callback answers false. The
// callback mustn't load the reader again, since that replaces the list this loop walks over.
WaveFormReaderResult QltWaveFormReaderEnumRecord(WaveFormReader* reader, EnumRecordProc callback,
                                                 void* client) {
  if (!reader || !callback) return WaveFormReaderResult::FAILED;
  for (auto& record : reader->records) {
    if (!callback(&record, client)) return WaveFormReaderResult::FAILED;
  }
  return WaveFormReaderResult::OK;
}
WaveFormReaderResult QltWaveFormReaderScanDataBlock(WaveFormReader* reader, Stream* archive,
                                                    ProgressProc progress, void* client) {
  // The block size is 0 until an index has been loaded, and without one there is nothing to scan.
  if (!reader || !archive || !reader->header.blockSize) return WaveFormReaderResult::FAILED;
  return Try(WaveFormReaderResult::FAILED, [&] { return reader->Scan(*archive, progress, client); });
}

int32_t QltWaveFormReaderGetRecordCount(const WaveFormReader* reader) {
  return reader ? int32_t(reader->records.size()) : 0;
}
const QLT_WAVEFORM_RECORD* QltWaveFormReaderGetRecord(const WaveFormReader* reader, int32_t index) {
  return reader ? reader->Find(index) : nullptr;
}
// Null for a name that isn't there and for 0.
const QLT_WAVEFORM_RECORD* QltWaveFormReaderGetRecordByName(const WaveFormReader* reader, uint64_t name) {
  return reader ? reader->Find(name) : nullptr;
}
Stream* QltWaveFormReaderGetStream(WaveFormReader* reader, int32_t index, Stream* archive) {
  return OpenRecord(reader, index, archive);
}
Stream* QltWaveFormReaderGetStreamByName(WaveFormReader* reader, uint64_t name, Stream* archive) {
  return OpenRecord(reader, name, archive);
}
Stream* QltWaveFormReaderGetSuperBuffer(WaveFormReader* reader, int32_t index, Stream* archive) {
  return CopyRecord(reader, index, archive);
}
Stream* QltWaveFormReaderGetSuperBufferByName(WaveFormReader* reader, uint64_t name, Stream* archive) {
  return CopyRecord(reader, name, archive);
}

bool QltWaveFormReaderEnableHashCheck(WaveFormReader* reader, bool enable) {
  return reader && (reader->checksSums = enable);
}
bool QltWaveFormReaderHashEnabled(const WaveFormReader* reader) { return reader && reader->checksSums; }
// Counts from the next load on; tags that are already loaded stay.
bool QltWaveFormReaderEnableLoadId3Tag(WaveFormReader* reader, bool enable) {
  return reader && (reader->loadsTags = enable);
}
bool QltWaveFormReaderLoadId3TagEnabled(const WaveFormReader* reader) { return reader && reader->loadsTags; }

int32_t QltWaveFormReaderId3GetTagCount(const WaveFormReader* reader) {
  return reader ? int32_t(reader->tags.size()) : 0;
}
// −1 when the archive has no such tag.
int32_t QltWaveFormReaderId3FindTagById(const WaveFormReader* reader, uint32_t frameId) {
  if (!reader) return -1;
  // Ids may repeat, and the first one is found. The others can be reached by going through the
  // indexes.
  auto tag = std::ranges::find(reader->tags, frameId, &ArchiveTag::id);
  return tag == reader->tags.end() ? -1 : int32_t(tag - reader->tags.begin());
}
// The answer 0 stands for a missing tag.
uint32_t QltWaveFormReaderId3GetFrameId(const WaveFormReader* reader, int32_t index) {
  auto* tag = reader ? reader->FindTag(index) : nullptr;
  return tag ? tag->id : 0;
}
// The first letter of the tag's name: T for texts, A for the attached picture.
uint8_t QltWaveFormReaderId3GetTagPrefix(const WaveFormReader* reader, int32_t index) {
  // The cast keeps the lowest byte, which is where the first letter stands in an id.
  return uint8_t(QltWaveFormReaderId3GetFrameId(reader, index));
}
// The answer is 0 for an empty tag and for a missing one; only the content's pointer tells them
// apart.
int32_t QltWaveFormReaderId3GetFrameSize(const WaveFormReader* reader, int32_t index) {
  auto* tag = reader ? reader->FindTag(index) : nullptr;
  return tag ? int32_t(tag->content.size()) : 0;
}
// The bytes belong to the reader and go with its next successful load.
const uint8_t* QltWaveFormReaderId3GetContent(const WaveFormReader* reader, int32_t index) {
  auto* tag = reader ? reader->FindTag(index) : nullptr;
  // An empty tag is there, too.
  static constexpr uint8_t Nothing = 0;
  return !tag ? nullptr : tag->content.empty() ? &Nothing : tag->content.data();
}
// The first letter goes into the lowest byte: A, P, I, C become 0x43495041. In memory, with the
// low byte first, the letters then stand in reading order.
uint32_t QltWaveFormCreateId3FrameId(uint8_t a, uint8_t b, uint8_t c, uint8_t d) {
  return uint32_t(a) | uint32_t(b) << 8 | uint32_t(c) << 16 | uint32_t(d) << 24;
}

}
