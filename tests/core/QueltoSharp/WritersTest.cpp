// What all writers owe their caller when the disk fails them, and when a stream is larger than
// memory.

#include "core/QueltoSharp/Archives/NarWriter.h"
#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"
#include "core/QueltoSharp/Pictures/ApngWriter.h"
#include "core/QueltoSharp/Streams/HyperDeflater.h"
#include "tests/core/QueltoSharp/PeakMemory.h"

#include <gmock/gmock.h>

using namespace QueltoSharp;
using base::MemoryStream;
using native::Failed;
using Bytes = base::List<uint8_t>;

namespace {

// Memory that fails on demand: `room` limits how far it can be written, and `flushes` decides
// whether Flush succeeds.
struct Disk : MemoryStream {
  void Write(std::span<const uint8_t> bytes) override {
    // Measured from the position, and before anything is stored: with room for 5, a write of 3
    // bytes at position 3 would reach 6 and throws without leaving a part behind.
    if (Position() + int64_t(bytes.size()) > room) throw base::IOException("Full");
    MemoryStream::Write(bytes);
  }
  void Flush() override {
    if (!flushes) throw base::IOException("Can't flush");
  }

  int64_t room = INT64_MAX;
  bool flushes = true;
};

const Bytes Content = {1, 2, 3, 4, 5, 6, 7, 8, 9};

// Each writes a whole file, and tells whether every step said that it went well. None disposes its writer:
// the failure must not wait for that.
const std::pair<const char*, bool (*)(std::shared_ptr<Disk>)> Writers[] = {
    {"archive",
     [](std::shared_ptr<Disk> disk) {
       // The first failed step ends the chain, so later steps don't run after a failure.
       WaveFormWriter writer(disk);
       return !Failed(writer.BeginTransaction()) && !Failed(writer.WriteRecord("a", Content)) &&
              !Failed(writer.CommitTransaction());
     }},
    {"Nar",
     [](std::shared_ptr<Disk> disk) {
       NarWriter writer(disk);
       MemoryStream input(Content);
       return !Failed(writer.AllocRecord(1)) && !Failed(writer.StartTransaction()) &&
              !Failed(writer.WriteRecord("a", input)) && !Failed(writer.CommitTransaction());
     }},
    {"picture",
     [](std::shared_ptr<Disk> disk) { return !Failed(PngWriter::Write({"a", 1}, Content, *disk)); }},
    {"picture of records",
     [](std::shared_ptr<Disk> disk) {
       ApngWriter writer;
       writer.AddRecord("a");
       // The outcome of Start isn't asked for here, so a disk that fails this early has to show in
       // WriteRecord or Finish.
       writer.Start(disk);
       return !Failed(writer.WriteRecord(Content)) && !Failed(writer.Finish());
     }},
    {"compressor",
     [](std::shared_ptr<Disk> disk) {
       MemoryStream input(Content);
       return !Failed(HyperDeflater::Deflate(COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_ZSTD, input, *disk));
     }},
};

TEST(Writers, ADiskThatFillsUpAtAnyByteIsToldOf) {
  for (auto [name, write] : Writers) {
    auto whole = std::make_shared<Disk>();
    ASSERT_TRUE(write(whole)) << name;
    // The length of a complete file gives the limit: each smaller room is too little by at least
    // one byte, down to a disk that takes nothing.
    for (int64_t room = 0; room < whole->Length(); ++room) {
      auto disk = std::make_shared<Disk>();
      disk->room = room;
      ASSERT_FALSE(write(disk)) << name << " with room for " << room;
    }
  }
}

TEST(Writers, AFailedFlushComesOutOfTheCallThatMadeIt) {
  for (auto [name, write] : Writers) {
    auto disk = std::make_shared<Disk>();
    disk->flushes = false;
    // Unlike a full disk, which the writers report as a failed result, a failed flush has to reach
    // the caller as the exception itself.
    EXPECT_THROW(write(disk), base::IOException) << name;
  }
}

TEST(Writers, AnInputThatFailsToCloseIsToldOf) {
  struct Stuck : MemoryStream {
    void Dispose() override { throw base::IOException("Can't close"); }
  } input;
  // Neither writer has begun a transaction, so the input is closed, and its failure passed on,
  // even where nothing can be written.
  WaveFormWriter archive(std::make_shared<Disk>());
  EXPECT_THROW(archive.WriteRecord("a", input), base::IOException);
  NarWriter nar(std::make_shared<Disk>());
  EXPECT_THROW(nar.WriteRecord("a", input), base::IOException);
}

// So many bytes that are nowhere kept.
struct Zeros : MemoryStream {
  explicit Zeros(int64_t size) : left(size) {}
  // Hands out zeros until `left` is used up and then returns 0, which ends the input. Position and
  // Length of the base class know nothing of this.
  int64_t Read(std::span<uint8_t> buffer) override {
    auto count = std::min(int64_t(buffer.size()), left);
    std::memset(buffer.data(), 0, std::size_t(count));
    left -= count;
    return count;
  }

  int64_t left;
};

TEST(Writers, ARecordBeyond32BitsPassesThroughInPieces) {
  // Cut to 32 bits, this would be 5, so a length kept in too small a type shows at once.
  constexpr int64_t Size = (int64_t(1) << 32) + 5;
  auto before = PeakMegabytes();
  auto file = std::make_shared<MemoryStream>();
  Zeros input(Size);
  WaveFormWriter writer(file);
  // The archive is itself kept in memory, so the limit below can hold only if the zeros are
  // compressed.
  writer.Compression = true;
  writer.BeginTransaction();
  ASSERT_FALSE(Failed(writer.WriteRecord("a", input)));
  writer.CommitTransaction();

  WaveFormReader reader;
  reader.LoadHeader(*file);
  auto record = reader.GetStream(0, file);
  EXPECT_EQ(record->Length(), Size);
  // Lies beyond 32 bits as well: 4,294,967,298 would turn into 2.
  record->SetPosition(Size - 3);
  EXPECT_THAT(base::ReadToEnd(*record), testing::ElementsAre(0, 0, 0));
  // The record alone is 4,096 megabytes, so holding it whole while writing or reading would break
  // this limit.
  EXPECT_LT(PeakMegabytes() - before, 200);
}

}
