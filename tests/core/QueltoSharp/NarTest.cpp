#include "native/Nar.h"
#include "core/QueltoSharp/NarReader.h"
#include "core/QueltoSharp/NarWriter.h"

#include <cstring>

#include <sys/resource.h>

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

  NarReader reader;
  ASSERT_EQ(reader.Open(Blocks(archive)), ReaderResult::OK);
  archive.back() ^= 1;
  try {
    reader.Read(Blocks(archive), 1);
    FAIL();
  } catch (base::IOException& error) {
    EXPECT_STREQ(error.what(), "FILE_CORRUPTED");
  }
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

TEST(Nar, AClaimedSizeGetsNoMemory) {
  auto archive = Archive({5});
  native::NAR_RECORD record;
  std::memcpy(&record, &archive[sizeof(native::NarHeader)], sizeof record);
  record.Size = 2'000'000'000;
  auto header = native::MakeNarHeader({&record, 1});
  std::memcpy(&archive[0], &header, sizeof header);
  std::memcpy(&archive[sizeof header], &record, sizeof record);

  auto peak = [] {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
  };
  auto before = peak();
  NarReader reader;
  ASSERT_EQ(reader.Open(Blocks(archive)), ReaderResult::OK);
  EXPECT_THROW(reader.Read(Blocks(archive), 0), base::IOException);
  EXPECT_LT(peak() - before, 200) << "megabytes";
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
