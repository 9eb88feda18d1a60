#include "core/QueltoSharp/Binding/Allocator.h"
#include "core/QueltoSharp/Binding/IID.h"
#include "core/QueltoSharp/Binding/PUIDEquatable.h"
#include "core/QueltoSharp/Binding/UltraQueltoString.h"
#include "core/QueltoSharp/Log.h"
#include "core/QueltoSharp/QueltoSystemInfo.h"
#include "core/QueltoSharp/Streams/HyperQueltoBlockIO.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "native/Object.h"
#include "native/streams/BlockIO.h"

#include <unordered_set>

#include <gmock/gmock.h>

using namespace QueltoSharp;

namespace {

struct Voice : native::Object {};
struct VoiceWrapper : PUIDEquatable {
  explicit VoiceWrapper(void* voice) { obzekt_ = voice; }
};

TEST(PUIDEquatable, WrappersOfOneObjectAreEqualAndShareItsCount) {
  Voice voice, other;
  VoiceWrapper a(&voice), b(&voice), c(&other);
  voice.references = 3;
  a.RetrievePUID();
  EXPECT_EQ(a.RetainCount(), 0);
  EXPECT_EQ(a.Retain(), 1);
  a.RetrievePUID();
  EXPECT_EQ(a.RetainCount(), 1) << "a live count stays";
  EXPECT_TRUE(a == b && b == a && !(a == c));
  std::unordered_set<PUID> played{*a.PUID(), *c.PUID()};
  EXPECT_TRUE(played.contains(*b.PUID()));

  int notAnObject;
  VoiceWrapper stranger(&notAnObject);
  EXPECT_FALSE(stranger.PUID());
  EXPECT_EQ(stranger.Retain(), 0);
  EXPECT_FALSE(stranger == stranger);
}

TEST(IID, IsNewEachTime) {
  auto a = IID::Generate();
  EXPECT_LT(a.Data1, 1u << 31);
  EXPECT_FALSE(a == IID::Generate());
  std::mt19937 first(7), second(7);
  auto b = IID::Generate(&first), c = IID::Generate(&second);
  EXPECT_TRUE(b == c);
  EXPECT_NE(b.GetHashCode(), c.GetHashCode()) << "each object has its own";
}

TEST(Log, ReportsWhileSomebodyListens) {
  EXPECT_EQ(Log::Instance(), nullptr);
  Log::Initialize();
  std::vector<std::string> lines;
  auto listen = [&](LogLevel level, const base::Text& tag, const base::Text& message) {
    lines.push_back(base::EnumText(level) + "|" + (tag.IsNull() ? "null" : tag) + "|" + message);
  };
  auto token = Log::Instance()->AddLogEvent(listen);
  Log::Put(LogLevel::WARNING, nullptr, "低い");
  Log::Instance()->RemoveLogEvent(token);
  Log::Put(LogLevel::WARNING, "", "unheard");
  Log::Instance()->AddLogEvent(listen);
  Log::Put(LogLevel::INFO, "", "again");
  Allocator::Stats(false);
  EXPECT_THAT(lines.back(), testing::StartsWith("INFO|Allocator|"));
  lines.pop_back();
  Log::Terminate();
  Log::Put(LogLevel::INFO, "", "too late");
  EXPECT_THAT(lines, testing::ElementsAre("WARNING|null|低い", "INFO||again"));
}

TEST(UltraQueltoString, IsDecodedWhenItIsTakenOver) {
  auto utf8 = [](std::span<const uint8_t> bytes) { return base::Text(bytes.begin(), bytes.end()); };
  const uint8_t letters[] = {'a', 'b', 'c'};
  UltraQueltoString text(UltraQueltoString::NativeMethods::New(letters, 2), utf8);
  text.Dispose();
  EXPECT_EQ(text.ToString(), "ab");
  EXPECT_EQ(UltraQueltoString(nullptr, utf8).ToString(), "(null)");
}

TEST(QueltoSystemInfo, KnowsTheSystem) {
  ASSERT_TRUE(QueltoSystemInfo::VersionInfo());
  EXPECT_GT(QueltoSystemInfo::VersionInfo()->MajorVersion, 0u);
}

TEST(HyperQueltoBlockIO, ReadsAndWritesByPlace) {
  auto memory = std::make_shared<base::MemoryStream>(base::List<uint8_t>{1, 2, 3, 4});
  HyperQueltoBlockIO adapter(memory);
  auto* io = adapter.Obzekt();
  uint8_t buffer[4] = {9, 9, 9, 9};
  EXPECT_EQ(io->Read(2, buffer, 4), 2);
  EXPECT_THAT(buffer, testing::ElementsAre(3, 4, 0, 0));
  EXPECT_EQ(io->Write(3, buffer, 2), 2);
  EXPECT_EQ(io->Read(5, buffer, 4), 0) << "the end";
  EXPECT_EQ(io->Write(0, buffer, 0), 0);
  EXPECT_EQ(io->Read(-1, buffer, 1), -1);
  EXPECT_TRUE(io->Flush());
  adapter.Dispose();
  EXPECT_THAT(memory->Bytes(), testing::ElementsAre(1, 2, 3, 3, 4));
  EXPECT_TRUE(memory->CanRead()) << "stays the caller's";

  HyperQueltoBlockIO borrowing(HyperQueltoStream::Borrow(*memory));
  EXPECT_EQ(borrowing.Obzekt()->Read(0, buffer, 4), 4);

  HyperQueltoBlockIO closed(memory);
  closed.Close();
  EXPECT_EQ(closed.Obzekt()->Write(0, buffer, 1), -1) << "what the stream refused isn't reported as taken";
}

}
