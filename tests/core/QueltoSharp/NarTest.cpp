#include "native/archives/Nar.h"
#include "core/QueltoSharp/Archives/NarReader.h"
#include "core/QueltoSharp/Archives/NarWriter.h"
#include "core/QueltoSharp/Archives/ViolentQueltoStream.h"
#include "tests/core/QueltoSharp/PeakMemory.h"

#include <cstring>

#include <unistd.h>

#include <gtest/gtest.h>

using namespace QueltoSharp;
using base::MemoryStream;
using Bytes = base::List<uint8_t>;
using WriterResult = NAR_WRITER_RESULT;
using ReaderResult = NAR_READER_RESULT;

namespace {

struct NativeMethods {
  STUB(NarWriterWriteRecord)
};

Bytes Content(std::size_t size) {
  auto bytes = Bytes::Empty();
  while (bytes.size() < size) bytes.push_back(uint8_t(bytes.size() * 7 + size));
  return bytes;
}

Bytes Archive(std::initializer_list<std::size_t> sizes) {
  auto output = std::make_shared<MemoryStream>();
  NarWriter writer(output);
  EXPECT_EQ(writer.AllocRecord(int32_t(sizes.size()) + 1), WriterResult::OK);
  EXPECT_EQ(writer.StartTransaction(), WriterResult::OK);
  for (std::size_t size : sizes) {
    MemoryStream input(Content(size));
    EXPECT_EQ(writer.WriteRecord(base::Text(std::to_string(size)), input), WriterResult::OK);
    EXPECT_FALSE(input.CanRead()) << "goes with the call";
  }
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::OK);
  writer.Dispose();
  EXPECT_FALSE(output->CanWrite());
  return output->Take();
}

HyperQueltoBlockIO Blocks(const Bytes& bytes) {
  return HyperQueltoBlockIO(std::make_shared<MemoryStream>(bytes));
}

ReaderResult Scan(const Bytes& bytes) {
  MemoryStream stream(bytes);
  auto result = NarReader::ScanDataBlockDirect(stream);
  EXPECT_FALSE(stream.CanRead());
  return result;
}

// The archive with a changed directory under a good checksum.
Bytes Forged(Bytes archive, auto&& change) {
  native::NarHeader header;
  std::memcpy(&header, &archive[0], sizeof header);
  std::vector<native::NAR_RECORD> records(header.recordCount);
  std::memcpy(records.data(), &archive[sizeof header], std::span(records).size_bytes());
  change(std::span(records));
  header = native::MakeNarHeader(records);
  std::memcpy(&archive[0], &header, sizeof header);
  std::memcpy(&archive[sizeof header], records.data(), std::span(records).size_bytes());
  return archive;
}

// With the directory of one archive, from the bytes of another.
std::string ReadFailure(const Bytes& opened, const Bytes& read, int32_t index) {
  NarReader reader;
  EXPECT_EQ(reader.Open(Blocks(opened)), ReaderResult::OK);
  try {
    reader.Read(Blocks(read), index);
  } catch (base::IOException& error) {
    return error.what();
  }
  return "";
}

TEST(Nar, RecordsComeBackAndASecondArchiveReplacesTheFirst) {
  NarReader reader;
  auto first = Archive({5}), second = Archive({0, 1, 200'000});
  ASSERT_EQ(reader.Open(Blocks(first)), ReaderResult::OK);
  ASSERT_EQ(reader.Open(Blocks(second)), ReaderResult::OK);
  ASSERT_EQ(reader.RecordCount(), 3u);
  int32_t index = 0;
  for (std::size_t size : {0, 1, 200'000}) {
    EXPECT_EQ(reader.Records()[std::size_t(index)].Index, index);
    EXPECT_EQ(reader.Records()[std::size_t(index)].Name, WaveFormString(std::to_string(size)).Hash);
    EXPECT_EQ(reader.Read(Blocks(second), index++), Content(size));
  }
  EXPECT_THROW(reader.Read(Blocks(second), 3), std::out_of_range);
  EXPECT_THROW(reader.Read(Blocks(second), -1), std::out_of_range);
  EXPECT_EQ(reader.Open(Blocks(Content(100))), ReaderResult::INCORRECT_FORMAT);
  EXPECT_EQ(reader.RecordCount(), 3u) << "a failed opening changes nothing";
}

TEST(Nar, EveryChangedByteAndEveryCutIsNoticed) {
  auto archive = Archive({10, 50});
  ASSERT_EQ(Scan(archive), ReaderResult::OK);
  // Behind the directory lies the room that no record took.
  constexpr std::size_t Unused = 24 + 2 * 64, Records = Unused + 64;
  for (std::size_t i = 0; i < archive.size(); ++i) {
    if (i >= Unused && i < Records) continue;
    auto changed = archive;
    changed[i] ^= 0x10;
    ASSERT_NE(Scan(changed), ReaderResult::OK) << "byte " << i;
  }
  for (std::size_t size = 0; size < archive.size(); ++size) {
    ASSERT_NE(Scan(Bytes(archive.begin(), archive.begin() + std::ptrdiff_t(size))), ReaderResult::OK) << size;
  }
}

TEST(Nar, FailuresAreToldApart) {
  auto archive = Archive({10, 50}), damaged = archive, cut = archive;
  damaged.back() ^= 1;
  cut.pop_back();
  EXPECT_EQ(ReadFailure(archive, damaged, 1), "FILE_CORRUPTED");
  EXPECT_EQ(ReadFailure(archive, cut, 1), "RECORD_FAILED");
  EXPECT_EQ(ReadFailure(archive, cut, 0), "") << "lies before the cut";

  NarReader reader;
  MemoryStream first(archive), second(archive);
  EXPECT_EQ(reader.ScanDataBlock(first), ReaderResult::FAILED) << "nothing is open, so nothing was checked";
  reader.Open(Blocks(archive));
  EXPECT_EQ(reader.ScanDataBlock(first), ReaderResult::FAILED) << "a closed stream";
  EXPECT_EQ(reader.ScanDataBlock(second), ReaderResult::OK);
}

TEST(Nar, OnlyAPlainNativeStreamStaysOpenAfterAScan) {
  auto path = testing::TempDir() + "Nar" + std::to_string(getpid());
  auto file = UltraQueltoStream::OpenReadWrite(path);
  std::remove(path.c_str());
  file->Write(Archive({5}));
  EXPECT_EQ(NarReader::ScanDataBlockDirect(*file), ReaderResult::OK);
  file->SetPosition(0);
  auto copy = ViolentQueltoStreamSuperBuffer::FromStream(*file, 100);
  EXPECT_EQ(NarReader::ScanDataBlockDirect(*copy), ReaderResult::OK);
  EXPECT_FALSE(copy->CanRead());
}

TEST(Nar, PackedRecordsAreUnpacked) {
  auto output = std::make_shared<MemoryStream>();
  NarWriter writer(output);
  writer.AllocRecord(4);
  writer.StartTransaction();
  for (uint32_t method : {4, 8, 16, 32}) {
    MemoryStream input(Content(100'000));
    HyperQueltoStream adapter(input);
    native::QLT_NAR_WRITE_REQUEST request{method, 2 | method};
    EXPECT_EQ(NativeMethods::NarWriterWriteRecord(writer.Obzekt(), &request, adapter.Obzekt()),
              WriterResult::OK);
  }
  writer.CommitTransaction();
  NarReader reader;
  ASSERT_EQ(reader.Open(Blocks(output->Bytes())), ReaderResult::OK);
  for (auto& record : reader.Records()) {
    EXPECT_LT(record.DeflatedSize, 20'000);
    EXPECT_EQ(reader.Read(Blocks(output->Bytes()), record.Index), Content(100'000));
  }
}

TEST(Nar, RecordsThatShareTheirBytesAreRefused) {
  auto archive = Archive({50, 10});
  EXPECT_EQ(Scan(Forged(archive, [](auto records) { records[1] = records[0]; })),
            ReaderResult::RECORD_FAILED);
  EXPECT_EQ(Scan(Forged(archive, [](auto records) { records[0].Offset = sizeof(native::NarHeader); })),
            ReaderResult::RECORD_FAILED);
}

TEST(Nar, ASizeBeyond31BitsIsNotCutToFit) {
  auto archive = Forged(Archive({5}), [](auto records) { records[0].Size += int64_t(1) << 32; });
  EXPECT_EQ(ReadFailure(archive, archive, 0), "RECORD_FAILED");
}

TEST(Nar, AClaimedSizeGetsNoMemory) {
  auto archive = Forged(Archive({5}), [](auto records) { records[0].Size = 2'000'000'000; });
  auto before = PeakMegabytes();
  NarReader reader;
  ASSERT_EQ(reader.Open(Blocks(archive)), ReaderResult::OK);
  EXPECT_THROW(reader.Read(Blocks(archive), 0), base::IOException);
  EXPECT_LT(PeakMegabytes() - before, 200);
}

TEST(Nar, TheWriterKeepsItsOrder) {
  auto output = std::make_shared<MemoryStream>();
  NarWriter writer(output);
  auto write = [&](const char* name) {
    MemoryStream input(Content(3));
    return writer.WriteRecord(name, input);
  };
  EXPECT_EQ(write("Data"), WriterResult::TRANSACTION_NOT_STARTED);
  EXPECT_EQ(writer.AllocRecord(-1), WriterResult::FAILED);
  EXPECT_EQ(writer.AllocRecord(1), WriterResult::OK);
  EXPECT_EQ(writer.StartTransaction(), WriterResult::OK);
  EXPECT_EQ(writer.AllocRecord(1), WriterResult::HEADER_CLOSED);
  EXPECT_EQ(write("Data"), WriterResult::OK);
  EXPECT_EQ(write("DATA"), WriterResult::NAME_DUPLICATE);
  EXPECT_EQ(write("other"), WriterResult::RECORD_OVERFLOW);
  EXPECT_EQ(Scan(output->Bytes()), ReaderResult::INCORRECT_FORMAT) << "not committed yet";
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::OK);
  EXPECT_EQ(Scan(output->Bytes()), ReaderResult::OK);
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::TRANSACTION_NOT_STARTED);
  writer.Dispose();
  EXPECT_EQ(writer.CommitTransaction(), WriterResult::FAILED);
}

}
