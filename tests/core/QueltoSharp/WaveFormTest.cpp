/*
 * Tests that the archive writer and reader agree, by writing small archives into memory and
 * reading them back whole, damaged, forged or cut short. Most tests let Archive write the bytes
 * and then give them to a fresh WaveFormReader, through FailureOf where the outcome is wanted as
 * text. The order of calls matters: the writer takes its key before the transaction begins and its
 * records before the commit, and the reader takes its key before it loads the header. Later tests
 * pin down who closes which stream, how names hash and when the writer refuses a call.
 */
#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"

#include <filesystem>
#include <numeric>

#include <gmock/gmock.h>

#include "native/archives/RecordStream.h"
#include "tests/base/TestFolder.h"

using namespace QueltoSharp;
using base::MemoryStream;
using testing::ElementsAre;
using Bytes = base::List<uint8_t>;
using WriterResult = WAVEFORM_WRITER_RESULT;

namespace {

// Both are 16 bytes long and differ, so a test can swap one for the other and get a wrong key
// beside the right vector, or the reverse.
const std::vector<uint8_t> Key(16, 7), Vector(16, 9);
// Small, so that records of a few thousand bytes span several blocks, and lengths such as 1023,
// 1024 and 1025 fall on both sides of a border.
constexpr int32_t BlockSize = 1024;

// So many bytes that no compression makes shorter, or that any one does.
Bytes Noise(std::size_t size) {
  auto bytes = Bytes::Empty();
  // The seed comes from the size, so Noise(100) gives the same bytes at each call and a test can
  // compare with a second call instead of a kept copy. The top byte is taken because the low bits
  // of such a generator repeat after short cycles.
  uint32_t state = uint32_t(size) + 1;
  while (bytes.size() < size) bytes.push_back(uint8_t((state = state * 1664525 + 1013904223) >> 24));
  return bytes;
}
Bytes Pattern(std::size_t size) {
  // Runs of 100 equal bytes that count up: byte 250 is 2 and byte 9,999 is 99. The value would
  // wrap to 0 at byte 25,600, beyond the sizes used here.
  auto bytes = Bytes::Empty();
  while (bytes.size() < size) bytes.push_back(uint8_t(bytes.size() / 100));
  return bytes;
}

// Goes through one whole transaction in its constructor and keeps the finished bytes, so a test
// can open, damage or cut them as often as it likes.
struct Archive {
  // What `fill` writes between begin and commit.
  explicit Archive(auto&& fill, const Ck* key = nullptr, ENCODE encode = ENCODE::MARNELL_CBC) {
    auto output = std::make_shared<MemoryStream>();
    WaveFormWriter writer(output);
    writer.SetBlockSize(BlockSize);
    // Has to come before BeginTransaction, since a later call gets HEADER_CLOSED. Without a key,
    // `encode` has no effect.
    if (key) EXPECT_EQ(writer.SetCryptoKey(*key, encode), WriterResult::OK);
    EXPECT_EQ(writer.BeginTransaction(), WriterResult::OK);
    fill(writer);
    EXPECT_EQ(writer.CommitTransaction(), WriterResult::OK);
    EXPECT_EQ(writer.GetCurrentArchiveSize(), output->Length());
    writer.Dispose();
    EXPECT_FALSE(output->CanWrite()) << "goes with the writer";
    // The bytes can still be taken although the writer has closed the stream.
    bytes = output->Take();
  }
  // A new stream at each call, because several reader calls close the one they get.
  std::shared_ptr<MemoryStream> Open() const { return std::make_shared<MemoryStream>(bytes); }

  Bytes bytes;
};

// The failure that reading everything in the archive ends with, or nothing.
std::string FailureOf(const Bytes& bytes, const Ck& key) {
  // A bad header comes as an exception whose text starts with LoadHeader, a bad block as the
  // result of the scan, which is turned into its bare name. Other kinds of exception aren't caught
  // and fail the test.
  try {
    MemoryStream archive(bytes);
    WaveFormReader reader;
    reader.SetCryptoKey(key);
    reader.LoadHeader(archive);
    auto result = reader.ScanDataBlock(archive);
    return native::Failed(result) ? base::EnumText(result) : "";
  } catch (WaveFormException& error) {
    return error.what();
  }
}

// An archive without a key, with its index changed under a good mark: the entries, and the tags behind them.
Bytes Forged(const Archive& archive, auto&& change) {
  using namespace native;
  Bytes bytes = archive.bytes;
  ArchiveHeader header;
  ArchiveFooter footer;
  // The header is the first thing in the file and the footer the last; the footer tells where the
  // index starts and how many entries it has.
  std::memcpy(&header, bytes.data(), sizeof header);
  std::memcpy(&footer, bytes.data() + bytes.size() - sizeof footer, sizeof footer);
  std::vector<WaveFormRecord> records(std::size_t(footer.recordCount));
  auto entries = std::span(reinterpret_cast<uint8_t*>(records.data()), records.size() * sizeof records[0]);
  std::copy_n(bytes.begin() + footer.index, entries.size(), entries.begin());
  // Starts empty: old tags aren't carried over, so `change` has to supply those that the result
  // shall have. It must also keep the number of entries, as the footer with its count is written
  // back unchanged.
  std::vector<uint8_t> tags;
  change(records, tags);

  std::vector<uint8_t> index(entries.begin(), entries.end());
  index.insert(index.end(), tags.begin(), tags.end());
  Seal seal;
  OpenSeal(header, nullptr, seal);
  // Cuts off what lies beyond the new index and its mark, the old footer included. If 8 bytes of
  // tags are added to an archive that had none, the file ends up 8 bytes longer.
  bytes.resize(std::size_t(footer.index + Seal::MarkSize) + index.size());
  auto* place = bytes.data() + footer.index;
  // Makes a mark that fits the changed entries and puts it right behind them, so a reader gets
  // past it to the checks on the entries themselves.
  seal.Close(uint64_t(footer.index), IndexHeader(header, footer), index, place, place + index.size());
  bytes.insert(bytes.end(), BytesOf(footer).begin(), BytesOf(footer).end());
  return bytes;
}

TEST(WaveForm, RecordsOfEveryLengthComeBack) {
  Ck key(Key, Vector);
  // Nothing, one byte, both sides of one block, exactly two blocks, and many blocks with a short
  // last one: 10,000 is nine times 1,024 and 784 over.
  const std::vector<std::size_t> sizes = {0, 1, 1023, 1024, 1025, 2048, 10'000};
  for (auto encode : {ENCODE::PLAIN, ENCODE::MARNELL_CBC, ENCODE::HALVORNE_CBC, ENCODE::OSTREY_CBC}) {
    Archive archive(
        [&](WaveFormWriter& writer) {
          for (std::size_t size : sizes) {
            // May change from record to record within one transaction.
            writer.Compression = false;
            // The three ranges of names can't meet, as the largest size is 10,000. The 1 keeps the
            // name of the empty record from being 0, which the writer refuses.
            EXPECT_EQ(writer.WriteRecord(1 + size, Noise(size)), WriterResult::OK);
            writer.Compression = true;
            EXPECT_EQ(writer.WriteRecord(100'000 + size, Noise(size)), WriterResult::OK);
            EXPECT_EQ(writer.WriteRecord(200'000 + size, Pattern(size)), WriterResult::OK);
          }
        },
        &key, encode);
    WaveFormReader reader;
    reader.SetCryptoKey(key);
    // The reader keeps the index by itself: this stream is gone after the statement, and the reads
    // below get others.
    reader.LoadHeader(*archive.Open());
    EXPECT_EQ(reader.Records().size(), sizes.size() * 3);
    EXPECT_EQ(reader.RecordCount(), int32_t(sizes.size() * 3));
    for (std::size_t size : sizes) {
      EXPECT_EQ(reader.ReadAllByName(1 + size, *archive.Open(), true), Noise(size));
      EXPECT_EQ(reader.ReadAllByName(100'000 + size, *archive.Open(), true), Noise(size));
      EXPECT_EQ(reader.ReadAllByName(200'000 + size, *archive.Open(), true), Pattern(size));
    }
    // Null would mean that there is no such name, so an empty record must come back as an empty
    // list.
    EXPECT_FALSE(reader.ReadAllByName(1, *archive.Open(), true).IsNull()) << "empty, but there";
    EXPECT_LT(reader.GetRecordByName(210'000)->ArchiveLength, 2000);
    // 210,000 is the pattern of 10,000 bytes, written with compression. That sets 1, and a cipher
    // adds 2.
    EXPECT_EQ(reader.GetRecordByName(210'000)->Flags, encode == ENCODE::PLAIN ? 1u : 3u);
  }
}

TEST(WaveForm, ReadingMayBeginAnywhere) {
  for (bool compressed : {false, true}) {
    auto content = Pattern(10'000);
    Archive archive([&](WaveFormWriter& writer) {
      writer.Compression = compressed;
      writer.WriteRecord("a", content);
    });
    WaveFormReader reader;
    reader.LoadHeader(*archive.Open());
    // Found although it was written in lower case, because names are hashed without regard to
    // case.
    auto stream = reader.GetStreamByName("A", archive.Open());
    ASSERT_TRUE(stream);
    EXPECT_EQ(stream->Length(), 10'000);
    // Goes back as well as forward, starts inside a block, on a border and at the last byte, and
    // finishes at and beyond the end.
    for (int64_t place : {9'000, 0, 1'000, 1'024, 9'999, 3'000, 10'000, 20'000}) {
      stream->SetPosition(place);
      std::vector<uint8_t> buffer(2'500);
      int64_t count = stream->Read(buffer);
      // Near the end the read is short: from 9,000 it gives 1,000 bytes, from 9,999 one, and from
      // 20,000 none instead of a failure.
      EXPECT_EQ(count, std::clamp<int64_t>(10'000 - place, 0, 2'500));
      buffer.resize(std::size_t(count));
      // The min keeps the iterator within the content for 20,000, where no bytes are left to
      // compare.
      EXPECT_TRUE(
          std::equal(buffer.begin(), buffer.end(), content.begin() + std::min<int64_t>(place, 10'000)));
    }
  }
}

TEST(WaveForm, EveryChangedByteAndEveryCutIsNoticed) {
  Ck key(Key, Vector);
  for (auto encode : {ENCODE::PLAIN, ENCODE::MARNELL}) {
    Archive archive(
        [](WaveFormWriter& writer) {
          // 1,100 bytes take two blocks and 2,100 take three before compression. With filler and a
          // tag behind them, the loops below reach several kinds of content.
          writer.WriteRecord("a", Noise(1100));
          writer.Compression = true;
          writer.WriteRecord("b", Pattern(2100));
          writer.WritePaddingRecord(10);
          writer.SetID3Text("TIT2", "Title");
        },
        &key, encode);
    // Without this, the loops would also pass for an archive that can't be read at all.
    ASSERT_EQ(FailureOf(archive.bytes, key), "");
    for (std::size_t i = 0; i < archive.bytes.size(); ++i) {
      auto changed = archive.bytes;
      // One flipped bit in a fresh copy, so each byte has to be covered by some check of its own
      // accord.
      changed[i] ^= 0x10;
      ASSERT_NE(FailureOf(changed, key), "") << "byte " << i;
    }
    for (std::size_t size = 0; size < archive.bytes.size(); size += 7) {
      ASSERT_NE(FailureOf({archive.bytes.begin(), archive.bytes.begin() + std::ptrdiff_t(size)}, key), "");
    }
  }
}

TEST(WaveForm, FailuresAreToldApart) {
  // `other` has a wrong key with the right vector, `otherVector` the right key with a wrong
  // vector. Both have to fail while the header is loaded.
  Ck key(Key, Vector), other(Vector, Vector), otherVector(Key, Key);
  Archive archive([](WaveFormWriter& writer) { writer.WriteRecord("a", Noise(100)); }, &key);
  auto cut = archive.bytes, damaged = archive.bytes;
  cut.resize(cut.size() - 1);
  // Byte 60 lies behind what LoadHeader checks: the header still loads, and the scan finds the
  // damage.
  damaged[60] ^= 1;
  EXPECT_EQ(FailureOf(archive.bytes, other), "LoadHeader: FAILED");
  EXPECT_EQ(FailureOf(archive.bytes, otherVector), "LoadHeader: FAILED");
  EXPECT_EQ(FailureOf(cut, key), "LoadHeader: FILE_CORRUPTED");
  EXPECT_EQ(FailureOf({cut.begin(), cut.begin() + 20}, key), "LoadHeader: FILE_CORRUPTED");
  auto damagedHeader = archive.bytes;
  // LoadHeader itself notices this one, so its message has the prefix that the damaged record
  // lacks.
  damagedHeader[20] ^= 1;
  EXPECT_EQ(FailureOf(damagedHeader, key), "LoadHeader: CHECKSUM_ERROR");
  EXPECT_EQ(FailureOf(Noise(1000), key), "LoadHeader: NVALID_FORMAT");
  EXPECT_EQ(FailureOf(damaged, key), "CHECKSUM_ERROR");

  WaveFormReader reader;
  reader.SetCryptoKey(key);
  reader.LoadHeader(*archive.Open());
  // Reads through the header loaded above, whatever bytes it gets, so a record can fail here where
  // LoadHeader would have failed first.
  auto message = [&](const Bytes& bytes) -> std::string {
    try {
      MemoryStream stream(bytes);
      reader.ReadAllByName("a", stream, false);
    } catch (WaveFormException& error) {
      return error.what();
    }
    return "";
  };
  EXPECT_EQ(message(damaged), "ReadStream.Read: ChecksumIncorrect");
  EXPECT_EQ(message(Bytes{1}), "ReadStream.Read: -1");
  // A failed header changes nothing.
  MemoryStream broken(cut);
  // The reader keeps the records of its last good header, and the stream stays open for the
  // caller.
  EXPECT_THROW(reader.LoadHeader(broken), WaveFormException);
  EXPECT_TRUE(broken.CanRead());
  EXPECT_EQ(reader.Records().size(), 1u);
  EXPECT_EQ(message(archive.bytes), "");
  // A new key counts for reads after it even without another LoadHeader, so the same record now
  // fails.
  reader.SetCryptoKey(other);
  EXPECT_EQ(message(archive.bytes), "ReadStream.Read: CryptoFailed");
}

TEST(WaveForm, ARecordWithAnotherSumFailsHoweverItIsRead) {
  Archive archive([](WaveFormWriter& writer) {
    writer.Compression = true;
    writer.WriteRecord("a", Pattern(3 * BlockSize));
  });
  WaveFormReader reader;
  reader.LoadHeader(*archive.Open());
  auto record = *reader.GetRecord(0);
  // The blocks themselves stay good and just the sum of the record is off by one, so reading the
  // blocks correctly isn't enough to succeed.
  ++record.InputCC;
  native::ArchiveHeader header;
  std::memcpy(&header, archive.bytes.data(), sizeof header);
  // Less than a block, exactly one block, and 10,240 bytes, more than the 3,072 of the record, so
  // the end is reached in different ways.
  for (int64_t step : {100, BlockSize, 10 * BlockSize}) {
    native::MemoryStream file(archive.bytes);
    native::RecordStream stream(header, nullptr, record, file);
    std::vector<uint8_t> bytes;
    EXPECT_FALSE(native::ReadToEnd(stream, step, bytes)) << step;
  }
}

TEST(WaveForm, RecordsThatShareTheirBlocksAreRefused) {
  Archive archive([](WaveFormWriter& writer) {
    writer.WriteRecord("a", Noise(1000));
    writer.WriteRecord("b", Noise(1));
  });
  Ck none;
  // Forging without a change must give a readable archive, or the failure below would prove
  // nothing about the entries.
  ASSERT_EQ(FailureOf(Forged(archive, [](auto&, auto&) {}), none), "");
  auto twice = Forged(archive, [](auto& records, auto&) {
    // Both entries now point at the blocks of the first. The sequence is put right and the name
    // made different, so the shared blocks are what is left to complain of.
    records[1] = records[0];
    records[1].Sequence = 1;
    ++records[1].Name;
  });
  EXPECT_EQ(FailureOf(twice, none), "LoadHeader: INVALID_RECORD");
}

TEST(WaveForm, ARecordOutlivesTheHandleOfItsArchive) {
  Archive archive([](WaveFormWriter& writer) { writer.WriteRecord("a", Bytes{1, 2, 3}); });
  auto file = ViolentQueltoStreamSuperBuffer::FromStream(*archive.Open(), 100);
  WaveFormReader reader;
  reader.LoadHeader(*file);
  EXPECT_EQ(reader.ScanDataBlock(file->Obzekt()), WaveFormReaderResult::OK);
  // An index past the last record gives null, not an exception.
  EXPECT_FALSE(reader.GetStreamObzektable(1, file->Obzekt()));
  // Disposing a record's stream leaves the archive's handle usable for the calls below.
  reader.GetStreamObzektable(0, file->Obzekt())->Dispose();
  // The buffer holds the bytes itself, while the stream fetches them from the archive. Once the
  // file is disposed, the first can still be read and the second throws.
  auto copy = reader.GetSuperBufferStreamByNameObzektable("a", file->Obzekt());
  auto stream = reader.GetStreamByNameObzektable("a", file->Obzekt());
  ASSERT_TRUE(copy && stream);
  file->Dispose();
  EXPECT_THAT(base::ReadToEnd(*copy), ElementsAre(1, 2, 3));
  EXPECT_THROW(base::ReadToEnd(*stream), WaveFormException);
}

TEST(WaveForm, WhoClosesTheArchive) {
  Archive archive([](WaveFormWriter& writer) { writer.WriteRecord("a", Bytes{1, 2, 3}); });
  WaveFormReader reader;
  reader.LoadHeader(*archive.Open());
  uint64_t hash = WaveFormString("a").Hash;

  auto input = archive.Open();
  // False keeps the input open, for a name that is found and for one that isn't.
  EXPECT_THAT(reader.ReadAllByName("a", *input, false), ElementsAre(1, 2, 3));
  EXPECT_TRUE(reader.ReadAllByName("none", *input, false).IsNull());
  EXPECT_THAT(base::ReadToEnd(*reader.GetSuperBufferStreamByName(hash, *input)), ElementsAre(1, 2, 3));
  EXPECT_TRUE(input->CanRead());
  // Given the name as text, this call closes the input, while the call with the hash above left it
  // open.
  auto buffer = reader.GetSuperBufferStreamByName("a", *input);
  EXPECT_FALSE(input->CanRead());
  EXPECT_THAT(base::ReadToEnd(*buffer), ElementsAre(1, 2, 3));

  input = archive.Open();
  reader.ReadAll(0, *input, true);
  EXPECT_FALSE(input->CanRead());

  input = archive.Open();
  // The stream is handed over with the call, so it is closed even when there is no record to own
  // it.
  EXPECT_EQ(reader.GetStreamByName("none", input), nullptr);
  EXPECT_FALSE(input->CanRead()) << "a missing record's stream goes, too";

  input = archive.Open();
  auto stream = reader.GetStream(0, input);
  // Without this, disposing the record's stream closes the archive's stream too, as the next one
  // shows.
  stream->SetKeepInnerStream(true);
  stream->Dispose();
  EXPECT_TRUE(input->CanRead());
  reader.GetStream(0, input)->Dispose();
  EXPECT_FALSE(input->CanRead());

  // A native stream stays open.
  TestFolder folder;
  auto path = folder / "archive";
  UltraQueltoStream::OpenWrite(path)->Write(archive.bytes);
  std::shared_ptr<UltraQueltoStream> file = UltraQueltoStream::OpenRead(path);
  // The same calls that close a MemoryStream leave this one open, even with true.
  reader.ReadAll(0, *file, true);
  reader.GetSuperBufferStreamByName("a", *file);
  reader.GetStream(0, file)->Dispose();
  EXPECT_TRUE(file->CanRead());
  // Gives up the test's own pointer, so the record's stream has to keep the file alive while it is
  // read.
  stream = reader.GetStream(0, std::exchange(file, nullptr));
  EXPECT_THAT(base::ReadToEnd(*stream), ElementsAre(1, 2, 3)) << "the record holds its file";
}

TEST(WaveForm, NamesIgnoreCaseByUnicode) {
  EXPECT_EQ(WaveFormString("Master").Hash, WaveFormString("MASTER").Hash);
  EXPECT_EQ(WaveFormString("ÉÑΩж").Hash, WaveFormString("éñωЖ").Hash);
  EXPECT_NE(WaveFormString("a").Hash, WaveFormString("b").Hash);
  // Files on disk are named after these, so they never change.
  EXPECT_EQ(WaveFormString("sprite/card/icon.lzh").Hash, 1593476719808774762u);
  // Lists of one and two entries don't go together. In the next call the lists match, but a count
  // of 2 reaches past their single entry.
  EXPECT_THROW(WaveFormHash::CalcStringHash(Bytes{1}, Bytes{1, 2}, -1), std::runtime_error);
  EXPECT_THROW(WaveFormHash::CalcStringHash(Bytes{1}, Bytes{1}, 2), std::out_of_range);
}

TEST(WaveFormWriter, RefusesWhatComesAtTheWrongTime) {
  auto output = std::make_shared<MemoryStream>();
  WaveFormWriter writer(output);
  Ck key(Key), none;
  EXPECT_EQ(writer.WriteRecord("a", Bytes{1}), WriterResult::TRANSACTION_NOT_STARTED);
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::TRANSACTION_NOT_STARTED);
  EXPECT_EQ(writer.SetCryptoKey(none, ENCODE::MARNELL), WriterResult::CRYPTO_FAILED);
  EXPECT_EQ(writer.SetCryptoKey(key, ENCODE::MARNELL_CBC), WriterResult::CRYPTO_FAILED) << "has no vector";
  EXPECT_EQ(writer.AllocRecord(10), WriterResult::OK);
  EXPECT_EQ(writer.BeginTransaction(), WriterResult::OK);
  EXPECT_EQ(writer.BeginTransaction(), WriterResult::HEADER_CLOSED);
  EXPECT_EQ(writer.SetCryptoKey(key, ENCODE::MARNELL), WriterResult::HEADER_CLOSED);
  // 0 is the name that filler carries in the index, so a record can't have it.
  EXPECT_EQ(writer.WriteRecord(uint64_t(0), Bytes{1}), WriterResult::NAME_INVALID);
  MemoryStream input(Bytes{1});
  EXPECT_EQ(writer.WriteRecord("a", input), WriterResult::OK);
  EXPECT_FALSE(input.CanRead());
  EXPECT_EQ(writer.WriteRecord("A", Bytes{1}), WriterResult::NAME_DUPLICATE);
  // A refused record leaves its name free: b succeeds three calls later.
  EXPECT_EQ(writer.WriteRecord("b", input), WriterResult::NO_DATA) << "a closed stream";
  EXPECT_EQ(writer.WriteDummyRecord(Bytes{1, 2}, 3), WriterResult::NO_DATA);
  // -1 takes the whole list, here 2 bytes, which the index shows as Padding at the end of the
  // test.
  EXPECT_EQ(writer.WriteDummyRecord(Bytes{1, 2}, -1), WriterResult::OK);
  EXPECT_EQ(writer.WriteRecord("b", Bytes{1}), WriterResult::OK);
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::OK);
  EXPECT_EQ(writer.WriteRecord("c", Bytes{1}), WriterResult::HEADER_CLOSED);

  MemoryStream archive(output->Bytes());
  WaveFormReader reader;
  reader.LoadHeader(archive);
  // These are a, b and the filler; the refused calls left no entry.
  ASSERT_EQ(reader.Records().size(), 3u);
  EXPECT_EQ(reader.Records()[1].Name, WaveFormString("b").Hash);
  EXPECT_EQ(reader.Records()[2].Name, 0u) << "filler comes last";
  EXPECT_EQ(reader.Records()[2].Sequence, 2u);
  EXPECT_EQ(reader.Records()[2].Padding, 2);
}

TEST(WaveFormWriter, AFullDiskSpoilsTheArchive) {
  struct FullDisk : MemoryStream {
    void Write(std::span<const uint8_t> bytes) override {
      // Checked before anything is stored, so a refused write leaves the contents as they were.
      if (Length() + int64_t(bytes.size()) > 200) throw base::IOException("Full");
      MemoryStream::Write(bytes);
    }
  };
  WaveFormWriter writer(std::make_shared<FullDisk>());
  writer.BeginTransaction();
  EXPECT_EQ(writer.WriteRecord("a", Bytes{1}), WriterResult::OK);
  EXPECT_EQ(writer.WriteRecord("b", Noise(500)), WriterResult::FAILED);
  // Fails although it is as small as the first: after one failed write the writer refuses further
  // records, and the commit has to report failure, too.
  EXPECT_EQ(writer.WriteRecord("c", Bytes{1}), WriterResult::FAILED);
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::FAILED);
}

TEST(WaveFormTagReader, ReadsTextsAndPicture) {
  Archive archive([](WaveFormWriter& writer) {
    EXPECT_EQ(writer.SetID3Text("TIT2", "夜明け"), WriterResult::OK);
    EXPECT_EQ(writer.AddText("TPE1", "abc"), WriterResult::OK);
    EXPECT_EQ(writer.AddText("TCON", ""), WriterResult::OK);
    EXPECT_EQ(writer.SetArtwork("image/png", "d", 3, Bytes{9, 8}), WriterResult::OK);
    EXPECT_EQ(writer.AddText("AENC", ""), WriterResult::OK);
    // Refused tags aren't counted, so five remain. SetID3Text answers a bad name with a result,
    // AddText with an exception.
    EXPECT_EQ(writer.SetID3Text("TI", "x"), WriterResult::NAME_INVALID);
    EXPECT_EQ(writer.SetArtwork("image/png", "d", 3, {}), WriterResult::NO_DATA);
    EXPECT_THROW(writer.AddText("TPE", "abc"), std::out_of_range);
    EXPECT_THROW(writer.AddText(Noise(5), Bytes{1}), std::out_of_range);
  });
  WaveFormReader reader;
  reader.LoadHeader(*archive.Open());
  auto* tags = reader.Id3Tag();
  ASSERT_EQ(tags->Count(), 5);
  EXPECT_EQ(tags->GetContentAsString(0), "夜明け");
  EXPECT_EQ(tags->GetContentAsString(tags->FindTagById(WaveFormTagReader::CreateId3Name("TPE1"))), "abc");
  EXPECT_FALSE(tags->GetContent(2).IsNull());
  EXPECT_EQ(tags->GetContent(2).size(), 0u);
  EXPECT_EQ(tags->GetPrefix(3), 'A');
  auto picture = tags->GetContent(3);
  EXPECT_EQ(int32_t(picture.size()), tags->GetFrameSize(3));
  // One byte for the encoding, the type with its zero, the 3 given for the kind of picture, the
  // description with its zero, then the data: 1 + 10 + 1 + 2 + 2 = 16. The length is passed
  // because the text contains zeros.
  EXPECT_EQ(std::string(picture.begin(), picture.end()), std::string("\3image/png\0\3d\0\x9\x8", 16));
  EXPECT_FALSE(tags->GetContentAsString(4).IsNull()) << "empty, but there";
  EXPECT_TRUE(tags->GetContent(5).IsNull());
  EXPECT_EQ(tags->FindTagById(1), -1);
  EXPECT_THROW(WaveFormTagReader::CreateId3Name("abc"), WaveFormException);
}

TEST(WaveFormTagReader, ATextFrameWithoutAnyByteIsEmpty) {
  // An archive without records gets one tag, a name followed by four zero bytes, so there isn't
  // even a byte for the text's encoding. The content must still be empty and not null.
  MemoryStream file(
      Forged(Archive([](auto&) {}), [](auto&, auto& tags) { tags = {'T', 'I', 'T', '2', 0, 0, 0, 0}; }));
  WaveFormReader reader;
  reader.LoadHeader(file);
  auto content = reader.Id3Tag()->GetContent(0);
  EXPECT_TRUE(content.empty() && !content.IsNull());
  EXPECT_EQ(reader.Id3Tag()->GetContentAsString(0), "");
}

TEST(WaveFormReader, ProgressCountsBlocks) {
  Archive archive([](WaveFormWriter& writer) {
    writer.WriteRecord("a", Noise(2000));
    writer.WriteRecord("b", Noise(10));
  });
  WaveFormReader reader;
  auto input = archive.Open();
  reader.LoadHeader(*input);
  std::vector<std::pair<int64_t, int64_t>> steps;
  EXPECT_EQ(
      reader.ScanDataBlock(*input, [&](auto current, auto total) { steps.emplace_back(current, total); }),
      WaveFormReaderResult::OK);
  // 2,000 bytes take two blocks of 1,024 and 10 bytes take one, so the total is 3 over both
  // records.
  EXPECT_THAT(steps, ElementsAre(std::pair(1, 3), std::pair(2, 3), std::pair(3, 3)));
  // What the callback throws passes through the scan to the caller. The same stream can be scanned
  // again without being set back first.
  EXPECT_THROW(reader.ScanDataBlock(*input, [](auto, auto) { throw std::runtime_error("stop"); }),
               std::runtime_error);
}

}
