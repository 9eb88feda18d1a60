// The game's own season, played by bots. `battle season` shows more of it.

#include <gtest/gtest.h>

#include "core/Master/MasterDataCollection.h"
#include "tools/battle/Content.h"

namespace battle {
namespace {

constexpr int Tries = 6, Mostly = 5;
constexpr Party Beginner{.members = 1, .isNew = true}, Beginners{.members = 3, .isNew = true};

struct Balance : testing::Test {
  Balance() { Content::Load("content"); }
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

// Easy and Normal name the level for one player, the other two the level for three.
TEST_F(Balance, EachBattleIsWonAtTheLevelThatItNames) {
  for (auto& battle : Vorn::MasterDataCollection::battleMaster.All()) {
    bool isForOne = battle.difficultyType == "Easy" || battle.difficultyType == "Normal";
    Party party{.members = isForOne ? 1 : 3, .level = battle.stageLevel};
    EXPECT_GT(Content::CountWins(battle.id, party, Tries), Tries / 2) << battle.id;
  }
}

}
}
