// The game's own season, played by bots. `battle season` shows all of it; here are its ends.

#include <gtest/gtest.h>

#include "core/Master/MasterDataCollection.h"
#include "tools/battle/Content.h"

namespace battle {
namespace {

constexpr int Tries = 6, Mostly = 5;
constexpr Party Beginner{.members = 1, .isNew = true}, Beginners{.members = 3, .isNew = true};

struct Balance : testing::Test {
  Balance() { Content::Load("content"); }
  static int32_t Advised(int64_t battle) {
    return Vorn::MasterDataCollection::FindBattle(battle)->stageLevel;
  }
};

TEST_F(Balance, ABeginnerTakesTheFirstStageAlone) {
  for (int64_t battle : {1001, 1101})
    EXPECT_GE(Content::CountWins(battle, Beginner, Tries), Mostly) << battle;
}

TEST_F(Balance, TheEasiestBattleWaitsForWhoStillReads) {
  constexpr Party Reader{.members = 1, .isNew = true, .pace = {.first = 40, .next = 6}};
  EXPECT_GE(Content::CountWins(1001, Reader, Tries), Mostly);
}

TEST_F(Balance, LaterStagesWantGrowthEvenOfThree) {
  for (int64_t battle : {5001, 5101, 6001, 6101, 1004})
    EXPECT_LE(Content::CountWins(battle, Beginners, Tries), Tries - Mostly) << battle;
}

TEST_F(Balance, OnePlayerGetsThroughTheSeasonAtTheAdvisedLevels) {
  for (int64_t battle : {2001, 2101, 3001, 3101, 4001, 4101, 5001, 5101, 6001, 6101}) {
    EXPECT_GT(Content::CountWins(battle, {.members = 1, .level = Advised(battle)}, Tries), Tries / 2)
        << battle;
  }
}

TEST_F(Balance, TheHardestBattleCanBeWonByThree) {
  EXPECT_GT(Content::CountWins(6004, {.members = 3, .level = Advised(6004)}, Tries), Tries / 2);
}

}
}
