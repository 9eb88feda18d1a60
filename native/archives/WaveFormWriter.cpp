/*
 * Writes an archive from front to back: header, sealed blocks of each record, sealed index and
 * footer. The key and the block size can change only before the start; after that records are
 * added until the commit, which numbers the entries and writes them with the tags. The running
 * size is both the next offset and the place that goes into each seal, so every byte has to pass
 * through the one method that counts. Once the output has failed, nothing more is accepted. The
 * free functions wrap the class, and the last of them build tags.
 */
#include <zstd.h>

#include <openssl/rand.h>

#include <cstring>
#include <memory>
#include <unordered_set>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/archives/Archive.h"
#include "native/streams/Stream.h"

namespace native {

using WaveFormWriterResult = WAVEFORM_WRITER_RESULT;

// Holds one tag while it is put together. It has no tie to a writer until it is set there, and
// then it is copied.
class Id3Frame {
public:
  ArchiveTag tag;
};

// Key, cipher and block size are settled until the transaction starts; then come the records, and the commit
// writes the index. Nothing is written twice or read back, so the output needs no seeking, and memory holds
// the entries and one block.
class WaveFormWriter {
public:
  // The output is only referred to and must outlive the writer's work.
  WaveFormWriter(Stream& output, bool fillsRandomly) : output_(output), fillsRandomly_(fillsRandomly) {}

  bool IsNew() const { return state_ == State::New; }
  bool IsCommitted() const { return state_ == State::Committed; }
  int64_t Size() const { return size_; }
  // Writes the header and thereby settles key, cipher and block size.
  WaveFormWriterResult Start();
  // A record of name 0 is filler: it has a place and a length, but nobody finds it.
  WaveFormWriterResult Write(uint64_t name, bool compress, Stream& input);
  WaveFormWriterResult WritePadding(int32_t length);
  // Writes index and footer, without which the reader can't load the archive.
  WaveFormWriterResult Commit();

  KeyContext key;
  ENCODE encode = ENCODE::PLAIN;
  int32_t blockSize = DefaultBlockSize;
  // Named records only, until the commit puts the fillers behind them.
  std::vector<QLT_WAVEFORM_RECORD> records;
  // Kept until the commit, so tags can still be added after the start.
  std::vector<ArchiveTag> tags;

private:
  // Broken: the output has failed, so that nobody knows what it holds.
  enum class State { New, Open, Committed, Broken };

  WaveFormWriterResult WriteBlocks(QLT_WAVEFORM_RECORD& record, bool compress, Stream& input);
  // The only way to the output. A failure here can't be undone, so it ends the writer's work.
  bool Put(std::span<const uint8_t> bytes);

  struct Free {
    void operator()(ZSTD_CCtx* context) const { ZSTD_freeCCtx(context); }
  };

  Stream& output_;
  bool fillsRandomly_;
  State state_ = State::New;
  // Bytes written since the header began, wherever the output itself stood at that time.
  int64_t size_ = 0;
  ArchiveHeader header_{};
  Seal seal_;
  std::unordered_set<uint64_t> names_;
  // Kept apart so that the commit can put them last.
  std::vector<QLT_WAVEFORM_RECORD> fillers_;
  // Content, packed content and sealed content of the block at hand; they are reused from block to
  // block and from record to record.
  std::vector<uint8_t> block_, packed_, stored_;
  // Made with the first compressed block, then used again for all the others.
  std::unique_ptr<ZSTD_CCtx, Free> packer_;
};

bool WaveFormWriter::Put(std::span<const uint8_t> bytes) {
  // The size isn't raised here, but it no longer matters: all later writes are refused.
  if (!output_.WriteFully(bytes.data(), int64_t(bytes.size()))) return state_ = State::Broken, false;
  size_ += int64_t(bytes.size());
  return true;
}

WaveFormWriterResult WaveFormWriter::Start() {
  if (!IsNew()) return WaveFormWriterResult::HEADER_CLOSED;
  header_.encode = encode, header_.blockSize = uint32_t(blockSize);
  // If the key doesn't work, nothing has been written and the writer is still new, so another key
  // can be set.
  if (Failed(MakeHeader(header_, &key, seal_))) return WaveFormWriterResult::CRYPTO_FAILED;
  // Set before the header is written: a failing write marks the writer as broken, and setting the
  // state afterwards would hide that.
  state_ = State::Open;
  return Put(BytesOf(header_)) ? WaveFormWriterResult::OK : WaveFormWriterResult::FAILED;
}

// Writes the blocks first and makes the entry afterwards. If the input or the packing fails
// halfway, the blocks already written stay in the output without an entry, and the next record
// begins behind them.
WaveFormWriterResult WaveFormWriter::Write(uint64_t name, bool compress, Stream& input) {
  if (state_ == State::Broken) return WaveFormWriterResult::FAILED;
  if (state_ != State::Open)
    return IsNew() ? WaveFormWriterResult::TRANSACTION_NOT_STARTED : WaveFormWriterResult::HEADER_CLOSED;
  if (name && names_.contains(name)) return WaveFormWriterResult::NAME_DUPLICATE;
  // The encryption flag follows the writer's cipher, not the caller's request.
  auto flags = (compress ? WAVEFORM_RECORD_FLAG::COMPRESSED : WAVEFORM_RECORD_FLAG::None) |
               (encode == ENCODE::PLAIN ? WAVEFORM_RECORD_FLAG::None : WAVEFORM_RECORD_FLAG::ENCRYPTED);
  QLT_WAVEFORM_RECORD record{.Flags = uint32_t(flags), .Name = name, .Offset = size_};
  if (auto result = WriteBlocks(record, compress, input); Failed(result)) return result;
  // The difference covers blocks, marks and the table of lengths, if there is one.
  record.ArchiveLength = size_ - record.Offset;
  if (!name) record.Padding = record.Length;
  // Only now is the name taken, so that it can be used again after a failure.
  if (name) names_.insert(name);
  (name ? records : fillers_).push_back(record);
  return WaveFormWriterResult::OK;
}

// Adds length, number of blocks and sum to the record. The offset was set by the caller before the
// first block.
WaveFormWriterResult WaveFormWriter::WriteBlocks(QLT_WAVEFORM_RECORD& record, bool compress, Stream& input) {
  std::vector<uint32_t> lengths;
  uint64_t sum = 0;
  block_.resize(size_t(blockSize));
  while (true) {
    // Reads a full block unless the input ends, since every block but the last must have the same
    // length for the reader to find its way.
    int64_t count = input.ReadFully(block_.data(), blockSize);
    if (count < 0) return WaveFormWriterResult::NO_DATA;
    // Reached when the input ends exactly at a block's edge, or is empty, which makes a record
    // without blocks. With blocks of 100, an input of 200 is read as 100, 100 and 0.
    if (count == 0) break;
    std::span<const uint8_t> content(block_.data(), size_t(count));
    // Taken before packing, so that the reader can compare it with what comes out of unpacking.
    sum = AddToSum(sum, content);
    if (compress) {
      if (!packer_) packer_.reset(ZSTD_createCCtx());
      packed_.resize(ZSTD_compressBound(block_.size()));
      // A packer that couldn't be made counts as 0 packed bytes, which the next check turns into a
      // failure.
      size_t packed = !packer_ ? 0
                               : ZSTD_compressCCtx(packer_.get(), packed_.data(), packed_.size(),
                                                   content.data(), content.size(), ZSTD_CLEVEL_DEFAULT);
      if (!packed || ZSTD_isError(packed)) return WaveFormWriterResult::COMPRESS_FAILED;
      // Must be strictly smaller: the reader takes a block for packed when it is shorter than its
      // content, so one of equal length has to be stored as it was.
      if (packed < content.size()) content = std::span(packed_).first(packed);
    }
    stored_.resize(content.size() + size_t(Seal::MarkSize));
    // The place in the archive goes into the seal, and the reader gives the same one. So the seal
    // must be closed before the size moves on.
    if (!seal_.Close(uint64_t(size_), {}, content, stored_.data(), stored_.data() + content.size()))
      return WaveFormWriterResult::CRYPTO_FAILED;
    if (!Put(stored_)) return WaveFormWriterResult::FAILED;
    // With the mark, since the reader adds these lengths up to find where each block begins.
    lengths.push_back(uint32_t(stored_.size()));
    record.Length += count;
    // A short block is the last: an input of 250 with blocks of 100 ends after 100, 100 and 50,
    // without another read.
    if (count < blockSize) break;
  }
  record.BlockCount = int64_t(lengths.size());
  record.InputCC = uint32_t(sum);
  // A lone block's length is that of the whole record, and stored blocks have a fixed one, so
  // neither needs a table. Three compressed blocks are followed by 12 bytes.
  if (!compress || lengths.size() < 2) return WaveFormWriterResult::OK;
  auto* bytes = reinterpret_cast<const uint8_t*>(lengths.data());
  return Put({bytes, lengths.size() * sizeof lengths[0]}) ? WaveFormWriterResult::OK
                                                          : WaveFormWriterResult::FAILED;
}

namespace {

// So many zeros, or so many bytes that nobody can tell from an enciphered record.
class Filler : public Stream {
public:
  // The length must not be negative, which the padding method sees to.
  Filler(int64_t length, bool isRandom) : left_(length), isRandom_(isRandom) {}

  int64_t Read(uint8_t* buffer, int64_t count) override {
    // Never more than an int can hold, because OpenSSL takes the count as one. Once nothing is
    // left the answer is 0, the end of the stream.
    count = std::min({count, left_, int64_t(INT32_MAX)});
    if (isRandom_ && RAND_bytes(buffer, int(count)) != 1) return -1;
    if (!isRandom_) std::fill_n(buffer, count, uint8_t(0));
    left_ -= count;
    return count;
  }

private:
  int64_t left_;
  bool isRandom_;
};

void Append(std::vector<uint8_t>& bytes, std::span<const uint8_t> more) {
  bytes.insert(bytes.end(), more.begin(), more.end());
}

}

// Goes the same way as a real record, so filler is cut into blocks and sealed too. In the archive
// it takes its length and one mark for each block.
WaveFormWriterResult WaveFormWriter::WritePadding(int32_t length) {
  if (length < 0) return WaveFormWriterResult::NO_DATA;
  Filler filler(length, fillsRandomly_);
  return Write(0, false, filler);
}

// Puts the index together in memory, seals it as one piece and writes it with the footer.
// Afterwards the writer takes no more records or tags.
WaveFormWriterResult WaveFormWriter::Commit() {
  if (state_ == State::Broken) return WaveFormWriterResult::FAILED;
  if (state_ != State::Open)
    return IsNew() ? WaveFormWriterResult::TRANSACTION_NOT_STARTED : WaveFormWriterResult::HEADER_CLOSED;
  // Whoever walks over the records stops at the first without a name.
  records.insert(records.end(), fillers_.begin(), fillers_.end());
  // The reader refuses an entry whose sequence isn't its index, so numbering has to wait until the
  // fillers are in their place.
  for (auto& record : records) record.Sequence = uint32_t(&record - records.data());

  std::vector<uint8_t> index;
  // Written just as the entries lie in memory; the reader copies them back the same way.
  Append(index, {reinterpret_cast<const uint8_t*>(records.data()), records.size() * sizeof records[0]});
  // Each tag is its id, the length of its content and the content, with nothing in between. An
  // empty tag takes 8 bytes.
  for (auto& tag : tags) {
    Append(index, BytesOf(tag.id));
    Append(index, BytesOf(uint32_t(tag.content.size())));
    Append(index, tag.content);
  }
  // The index begins where the records end, so the size is taken before anything more is written.
  ArchiveFooter footer{.index = size_, .recordCount = int64_t(records.size())};
  // The sum needs the other fields filled in, and the seal below needs the finished footer.
  footer.checksum = FooterChecksum(header_, footer);
  std::vector<uint8_t> sealed(index.size() + size_t(Seal::MarkSize));
  if (!seal_.Close(uint64_t(size_), IndexHeader(header_, footer), index, sealed.data(),
                   sealed.data() + index.size())) {
    return WaveFormWriterResult::CRYPTO_FAILED;
  }
  // The footer must be the very last, as the reader looks for it by counting back from the end.
  if (!Put(sealed) || !Put(BytesOf(footer))) return WaveFormWriterResult::FAILED;
  output_.Flush();
  state_ = State::Committed;
  return WaveFormWriterResult::OK;
}

// The option only decides what padding is made of: random bytes or zeros.
WaveFormWriter* QltWaveFormCreate(Stream* output, WAVEFORM_CREATE_FLAG options) {
  if (!output) return nullptr;
  bool isRandom = (uint32_t(options) & uint32_t(WAVEFORM_CREATE_FLAG::RandomFill)) != 0;
  return Try<WaveFormWriter*>(nullptr, [&] { return new WaveFormWriter(*output, isRandom); });
}
void QltWaveFormDispose(WaveFormWriter* writer) { delete writer; }

WaveFormWriterResult QltWaveFormSetCryptoKey(WaveFormWriter* writer, const KeyContext* key, ENCODE encode) {
  if (!writer || !key) return WaveFormWriterResult::FAILED;
  if (!writer->IsNew()) return WaveFormWriterResult::HEADER_CLOSED;
  // A key that doesn't fit the cipher is refused here, and the earlier one stays in force.
  if (Failed(key->Check(encode))) return WaveFormWriterResult::CRYPTO_FAILED;
  return Try(WaveFormWriterResult::FAILED,
             [&] { return writer->key = *key, writer->encode = encode, WaveFormWriterResult::OK; });
}
// Answers with the size that blocks will have. They keep it once the transaction has started.
int32_t QltWaveFormSetBlockSize(WaveFormWriter* writer, int32_t size) {
  if (!writer) return 0;
  // A size outside the limits is moved to the nearest one and not refused, so callers should go by
  // the answer.
  if (writer->IsNew()) writer->blockSize = std::clamp(size, LeastBlockSize, MostBlockSize);
  return writer->blockSize;
}
int32_t QltWaveFormGetBlockSize(const WaveFormWriter* writer) { return writer ? writer->blockSize : 0; }
int64_t QltWaveFormGetCurrentArchiveSize(const WaveFormWriter* writer) { return writer ? writer->Size() : 0; }

// Only takes memory ahead of time. It sets no limit, and more records than this can follow.
WaveFormWriterResult QltWaveFormAllocRecord(WaveFormWriter* writer, int32_t count) {
  if (!writer || count < 0) return WaveFormWriterResult::FAILED;
  return Try(WaveFormWriterResult::FAILED,
             [&] { return writer->records.reserve(size_t(count)), WaveFormWriterResult::OK; });
}
WaveFormWriterResult QltWaveFormStartTransaction(WaveFormWriter* writer) {
  if (!writer) return WaveFormWriterResult::FAILED;
  return Try(WaveFormWriterResult::FAILED, [&] { return writer->Start(); });
}
WaveFormWriterResult QltWaveFormWriteRecord(WaveFormWriter* writer, const QLT_WAVEFORM_RECORD_INFO* request,
                                            Stream* input) {
  if (!writer || !request) return WaveFormWriterResult::FAILED;
  // The name 0 marks filler, so a real record can't have it.
  if (!request->Name) return WaveFormWriterResult::NAME_INVALID;
  if (!input) return WaveFormWriterResult::NO_DATA;
  // Of the request's flags only this one is heeded.
  bool compress = (request->Flags & uint32_t(WAVEFORM_RECORD_FLAG::COMPRESSED)) != 0;
  return Try(WaveFormWriterResult::FAILED, [&] { return writer->Write(request->Name, compress, *input); });
}
// Filler with bytes of the caller's choice. No bytes are needed when the length is 0.
WaveFormWriterResult QltWaveFormWriteDummyRecord(WaveFormWriter* writer, const uint8_t* bytes,
                                                 int32_t length) {
  if (!writer) return WaveFormWriterResult::FAILED;
  if (length < 0 || (!bytes && length > 0)) return WaveFormWriterResult::NO_DATA;
  return Try(WaveFormWriterResult::FAILED, [&] {
    // The bytes are copied into a vector that the stream takes.
    MemoryStream input({bytes, bytes + length});
    return writer->Write(0, false, input);
  });
}
WaveFormWriterResult QltWaveFormWritePaddingRecord(WaveFormWriter* writer, int32_t length) {
  if (!writer) return WaveFormWriterResult::FAILED;
  return Try(WaveFormWriterResult::FAILED, [&] { return writer->WritePadding(length); });
}
WaveFormWriterResult QltWaveFormCommitTransaction(WaveFormWriter* writer) {
  if (!writer) return WaveFormWriterResult::FAILED;
  return Try(WaveFormWriterResult::FAILED, [&] { return writer->Commit(); });
}

namespace {

// What stands in front of a text in a tag: it is UTF-8.
constexpr uint8_t Utf8 = 3;

// Readers drop the first byte of every tag but those that begin with A, which therefore get none. The zero at
// the text's end isn't kept.
WaveFormWriterResult SetText(ArchiveTag& tag, const uint8_t* name, const uint8_t* text, int32_t length) {
  // The name must have four readable bytes; its length isn't known here and so isn't checked.
  if (!name || length < 0 || (!text && length > 0)) return WaveFormWriterResult::NO_DATA;
  // Takes off one zero at most. The name TIT2 with "Hi" and its zero, length 3, gives the content
  // 3, H, i.
  if (length > 0 && text[length - 1] == 0) --length;
  tag.id = QltWaveFormCreateId3FrameId(name[0], name[1], name[2], name[3]);
  tag.content.clear();
  if (name[0] != 'A') tag.content.push_back(Utf8);
  Append(tag.content, {text, size_t(length)});
  return WaveFormWriterResult::OK;
}

const uint8_t* Bytes(const char* text) { return reinterpret_cast<const uint8_t*>(text); }

// With its zero.
std::span<const uint8_t> TextBytes(const char* text) { return {Bytes(text), std::strlen(text) + 1}; }

}

// Makes a frame for the moment and sets it at once, so the same rules hold as for any other frame.
WaveFormWriterResult QltWaveFormAddTextListElement(WaveFormWriter* writer, const uint8_t* tag,
                                                   const uint8_t* text, int32_t length) {
  if (!writer) return WaveFormWriterResult::FAILED;
  return Try(WaveFormWriterResult::FAILED, [&] {
    Id3Frame frame;
    auto result = SetText(frame.tag, tag, text, length);
    return Failed(result) ? result : QltWaveFormSetID3Frame(writer, &frame);
  });
}

// The writer is only checked for null; the frame can be set in another one too.
Id3Frame* QltID3FrameCreate(WaveFormWriter* writer) {
  if (!writer) return nullptr;
  return Try<Id3Frame*>(nullptr, [] { return new Id3Frame; });
}
Id3Frame* QltWaveFormCreateID3Frame(WaveFormWriter* writer) { return QltID3FrameCreate(writer); }
// Always answers null, which the caller can store in place of the old pointer.
void* QltID3FrameDispose(Id3Frame* frame) { return delete frame, nullptr; }

WaveFormWriterResult QltID3FrameSetTEXT(Id3Frame* frame, const char* tag, int32_t tagLength, const char* text,
                                        int32_t textLength) {
  if (!frame || !tag) return WaveFormWriterResult::FAILED;
  // Exactly four letters. The length may count the ending zero, as the search stops there: TIT2
  // passes with 4 or 5 but not with 3. A negative length counts as 0.
  if (strnlen(tag, size_t(std::max(tagLength, 0))) != 4) return WaveFormWriterResult::NAME_INVALID;
  return Try(WaveFormWriterResult::FAILED,
             [&] { return SetText(frame->tag, Bytes(tag), Bytes(text), textLength); });
}
// Lays out the content as text encoding, MIME type with its zero, picture type, description with
// its zero, and the image up to the end. The zeros are needed, since nothing else tells where the
// two texts stop.
WaveFormWriterResult QltID3FrameSetAPIC(Id3Frame* frame, const char* mime, uint8_t pictureType,
                                        const char* description, const uint8_t* image, int32_t size) {
  if (!frame || !mime || !description) return WaveFormWriterResult::FAILED;
  if (!image || size < 1) return WaveFormWriterResult::NO_DATA;
  return Try(WaveFormWriterResult::FAILED, [&] {
    // The encoding byte is part of the content here, although the name begins with A, and readers
    // hand it out with the rest. Setting the tag anew drops whatever the frame held before.
    frame->tag = {QltWaveFormCreateId3FrameId('A', 'P', 'I', 'C'), {Utf8}};
    auto& content = frame->tag.content;
    Append(content, TextBytes(mime));
    content.push_back(pictureType);
    Append(content, TextBytes(description));
    Append(content, {image, size_t(size)});
    return WaveFormWriterResult::OK;
  });
}
WaveFormWriterResult QltWaveFormSetID3Frame(WaveFormWriter* writer, Id3Frame* frame) {
  if (!writer || !frame) return WaveFormWriterResult::FAILED;
  // An id of 0 means that the frame was never filled.
  if (!frame->tag.id) return WaveFormWriterResult::NO_DATA;
  // The tags go out with the index, so this is open until the commit, even before the start.
  if (writer->IsCommitted()) return WaveFormWriterResult::HEADER_CLOSED;
  // The frame is copied and can be changed, set again or disposed of afterwards. Setting it twice
  // gives two tags.
  return Try(WaveFormWriterResult::FAILED,
             [&] { return writer->tags.push_back(frame->tag), WaveFormWriterResult::OK; });
}

}
