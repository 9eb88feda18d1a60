#include <gmock/gmock.h>

#include "tools/pack/World.h"

namespace {

using namespace pack;
using testing::ElementsAre;
using testing::HasSubstr;

const base::DateTime Today(2026, 4, 1);

// A world of a few tables, each from its text.
World Read(std::initializer_list<std::pair<const char*, const char*>> texts, Problems& problems) {
  std::vector<TextTable> tables;
  for (auto& [name, text] : texts)
    tables.push_back(ReadTableText(std::string(name) + ".txt", text, problems));
  return World(std::move(tables), Today, problems);
}

std::vector<std::string> Texts(const Problems& problems) {
  std::vector<std::string> texts;
  for (auto& problem : problems) texts.push_back(problem.Text());
  return texts;
}

TEST(TableText, ReadsRowsInEveryForm) {
  Problems problems;
  auto world = Read({{"Item", R"(# Comments go anywhere.
[*]
rarity = 3

[tape 11]
name = 青い # 印
description = 一行目
  二行目
isGift = true

[tape-2 12 like tape]
rarity = 4

| key | id | like | name        | rarity |
| a   | 13 | tape | a \| b\nc |        |
| b   | 14 | tape |             | 5      |

[*]
[21..23]
rarity = 1..3
effectValue1 = 5, 50, 500
effectValue2 = 7
)"}},
                    problems);
  EXPECT_THAT(Texts(problems), ElementsAre());
  auto& items = world.RowsOf<ItemObzekt>();
  ASSERT_EQ(items.size(), 7u);
  EXPECT_EQ(items[0].name, "青い # 印");
  EXPECT_EQ(items[0].description, "一行目\n二行目");
  EXPECT_TRUE(items[0].isGift);
  EXPECT_TRUE(items[0].imageId.IsNull());
  EXPECT_EQ(items[0].rarity, 3);
  EXPECT_EQ(items[1].rarity, 4);
  EXPECT_EQ(items[1].description, items[0].description);
  EXPECT_EQ(items[2].name, "a | b\nc");
  EXPECT_EQ(items[3].rarity, 5);
  EXPECT_EQ(items[6].id, 23);
  EXPECT_EQ(items[6].rarity, 3);
  EXPECT_EQ(items[6].effectValue1, 500);
  EXPECT_EQ(items[6].effectValue2, 7);
}

TEST(TableText, KeysSeriesBoardsAndDates) {
  Problems problems;
  auto world = Read({{"Enemy", "[wolf 7]\n[moth 8]\n"},
                     {"EnemySquad", "[1]\nenemyId# enemyWait# = wolf 500, moth 20\n"},
                     {"Track", "[1]\nDestination#X Destination#Y Destination#Wait = 1 2 0, 0 0 -1 ...\n"},
                     {"ObstacleCourse", "[1]\nobstacle# x# y# = 9 1 2\n"},
                     {"CombatZone", "[1]\nzone =\n  N  S↓\n  A│ E\n"},
                     {"Skin", "[coat 100100301001]\n"},
                     {"CharacterCard", "[1]\nmodelName = coat\n"},
                     {"BattleReward", "[1]\ncontentId = coat\ncontentType = Skin\n"},
                     {"Season", "[1]\nstartAt = today-1 03:00\nendAt = 2026-12-31\n"}},
                    problems);
  EXPECT_THAT(Texts(problems), ElementsAre());
  auto members = world.RowsOf<EnemySquadObzekt>()[0].Members();
  EXPECT_EQ(members[0].enemyId, 7);
  EXPECT_EQ(members[1].enemyId, 8);
  EXPECT_EQ(members[1].enemyWait, 20);
  EXPECT_EQ(members[2].enemyId, 0);
  auto way = world.RowsOf<TrackObzekt>()[0].Destinations();
  EXPECT_EQ(way[0].y, 2);
  EXPECT_EQ(way[11].wait, -1);
  EXPECT_EQ(world.RowsOf<ObstacleCourseObzekt>()[0].x2, 1);
  EXPECT_EQ(world.RowsOf<CombatZoneObzekt>()[0].zone, "A│,E/N,S↓");
  EXPECT_EQ(world.RowsOf<CharacterCardObzekt>()[0].modelName, "100100301001");
  EXPECT_EQ(world.RowsOf<BattleRewardObzekt>()[0].contentId, 100100301001);
  auto& season = world.RowsOf<SeasonObzekt>()[0];
  EXPECT_EQ(season.startAt, base::DateTime(2026, 3, 31, 3));
  EXPECT_EQ(season.endAt, base::DateTime(2026, 12, 31));
}

TEST(TableText, TellsAllFaultsAtOnceWithTheirPlace) {
  Problems problems;
  auto world =
      Read({{"Items", ""},
            {"Item", "name = a\n[1 2]\n[tape 3]\ncolour = red\nrarity = high\nisGift = yes\nrarity\n"},
            {"Wave", "[1]\nenemySquadId# waitTime# = 5\ntimeLimit = 3000000000\nfixedBossId = king\n"},
            {"Mission", "| id | text |\n| 1 | a | b |\n| 3 | c |\n| 3 | d |\n[4]\n| id |\n| 5 |\ntext = e\n"},
            {"Season", "[1]\nendAt = 2026-02-30\n[2 like old]\n"}},
           problems);
  EXPECT_THAT(
      Texts(problems),
      testing::UnorderedElementsAre(
          HasSubstr("Items.txt:1: no table"), HasSubstr("Item.txt:1: a column needs a row"),
          HasSubstr("Item.txt:7: expected: column = value"),
          HasSubstr("Item.txt:4: Item has no column colour"),
          HasSubstr("Item.txt:5: rarity: high is neither"), HasSubstr("Item.txt:6: isGift is true or false"),
          HasSubstr("Wave.txt:2: \"5\" should have 2 values"),
          HasSubstr("Wave.txt:3: timeLimit: 3000000000 is too large"),
          HasSubstr("Wave.txt:4: fixedBossId: king is neither"),
          HasSubstr("Mission.txt:2: 3 cells under 2 columns"), HasSubstr("Mission.txt:4: the id 3 is taken"),
          HasSubstr("Mission.txt:8: a column needs a row"),
          HasSubstr("Season.txt:2: endAt: 2026-02-30 is no date"),
          HasSubstr("Season.txt:3: no row above is called old")));
}

TEST(CheckColumns, ReferencesWordsAndContents) {
  Problems problems;
  auto world = Read(
      {{"Item", "[1]\nsubCategory = stamp\nrarity = 6\n"},
       {"BattleReward", "[1]\ncontentType = Item\ncontentId = 1\n[2]\ncontentType = Item\ncontentId = 2\n"
                        "[3]\ncontentType = Gold\ncontentId = 5\n"},
       {"WaveGroup", "[1]\nwaveId# = 0, 4, -1\n"},
       {"ActiveSkill", "[1]\nmaxLevel = 1\nlevelUpRecipeGroupId = 3\nskillEffectId# = -1, 0, 1\n"},
       {"SkillEffect", "[1]\ntype = hpdamage\n"},
       {"SkillLevelUpRecipes", "[1]\ngroupId = 3\n"}},
      problems);
  ASSERT_THAT(Texts(problems), ElementsAre());
  CheckColumns(world, problems);
  EXPECT_THAT(Texts(problems), testing::UnorderedElementsAre(
                                   HasSubstr("Item.txt:3: rarity: \"6\" is none of"),
                                   HasSubstr("BattleReward.txt:6: contentId: Item has no 2"),
                                   HasSubstr("BattleReward.txt:9: contentId: Gold needs no id"),
                                   HasSubstr("WaveGroup.txt:2: waveId2: Wave has no 4"),
                                   HasSubstr("ActiveSkill.txt:4: skillEffectId2: SkillEffect has no 0"),
                                   HasSubstr("SkillEffect.txt:2: type: \"hpdamage\" is none of")));
}

}
