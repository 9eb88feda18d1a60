/*
 * Plays battles whose course is fixed by a seed or a script and checks that everybody comes to the
 * same result. A Match writes what is done into its script, which goes through text and back
 * before a second Match plays it again.
 */
#include <sstream>

#include <gtest/gtest.h>

#include "tools/battle/Match.h"
#include "tools/battle/Room.h"
#include "tools/battle/WildWorld.h"

namespace battle {
namespace {

// Members on bad connections, with different frame rates, some of them sending nonsense.
TEST(Room, EverybodySeesTheSameBattle) {
  WildWorld::Fill();
  for (uint32_t seed = 0; seed < 300; ++seed) {
    auto start = WildWorld::Start(1 + seed % (WildWorld::operations - 1), seed);
    EXPECT_EQ(Room(start, seed).Play(), "") << "seed " << seed;
  }
}

TEST(Match, RecordedBattlesEndAlike) {
  WildWorld::Fill();
  Script script{.start = {.OperationId = 2, .RoomId = "x"}};
  script.start.data.WaveInfoList = {VORN::WaveInfo{.WaveId = 2}, VORN::WaveInfo{.WaveId = 5}};
  script.AddMember(1, {{1, 10}, {2, 10}, {3, 10}, {4, 10}});
  script.AddMember(2, {{5, 3}, {6, 10}});
  Match match(script);
  ASSERT_TRUE(match.Play(true));
  // Makes sure that the first match has recorded something, as two empty battles would agree as
  // well.
  EXPECT_GT(match.script.lines.size(), 10u);

  std::stringstream text;
  match.script.Write(text);
  Match again(Script::Read(text));
  ASSERT_TRUE(again.Play(false));
  EXPECT_EQ(again.Report(), match.Report());
}

TEST(Script, FaultsAreNamed) {
  std::istringstream text("operation 1\n\n12 1 summon 0 3\n");
  try {
    Script::Read(text);
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "line 3: can't read \"12 1 summon 0 3\"");
  }
}

}
}
