#include "core/QueltoSharp/HyperQueltoBlockIO.h"
#include "core/QueltoSharp/IID.h"
#include "core/QueltoSharp/Log.h"
#include "core/QueltoSharp/PUIDEquatable.h"
#include "core/QueltoSharp/QueltoSystemInfo.h"
#include "native/BlockIO.h"
#include "native/Object.h"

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
  EXPECT_EQ(IID(a).GetHashCode(), a.GetHashCode());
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
  Log::Terminate();
  Log::Put(LogLevel::INFO, "", "too late");
  EXPECT_THAT(lines, testing::ElementsAre("WARNING|null|低い", "INFO||again"));
}

TEST(QueltoSystemInfo, KnowsTheSystem) {
  ASSERT_TRUE(QueltoSystemInfo::VersionInfo());
  EXPECT_GT(QueltoSystemInfo::VersionInfo()->MajorVersion, 0u);
}

TEST(HyperQueltoBlockIO, ReadsAndWritesByPlace) {
  auto memory = std::make_shared<base::MemoryStream>(base::List<uint8_t>{1, 2, 3, 4});
  HyperQueltoBlockIO adapter(memory);
  auto* io = adapter.Obzekt();
  uint8_t buffer[4] = {};
  EXPECT_EQ(io->Read(2, buffer, 4), 2);
  EXPECT_EQ(buffer[1], 4);
  EXPECT_EQ(io->Read(4, buffer, 4), 0) << "the end";
  EXPECT_EQ(io->Write(3, buffer, 2), 2);
  EXPECT_EQ(io->Write(0, buffer, 0), 0);
  EXPECT_EQ(io->Read(-1, buffer, 1), -1);
  EXPECT_TRUE(io->Flush());
  adapter.Dispose();
  EXPECT_THAT(memory->Bytes(), testing::ElementsAre(1, 2, 3, 3, 4));
}

}
