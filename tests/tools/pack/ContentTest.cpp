#include <sstream>

#include <gmock/gmock.h>

#include "base/Home.h"
#include "tools/pack/World.h"

namespace {

using testing::HasSubstr;

const std::filesystem::path Tables = "content/tables";

// What is wrong with the game's tables when one of them reads differently.
pack::Problems Check(std::string_view file = {}, std::string_view from = {}, std::string_view to = {}) {
  pack::Problems problems;
  std::vector<pack::TextTable> texts;
  for (auto& entry : std::filesystem::directory_iterator(Tables)) {
    auto text = base::ReadFile(entry.path());
    if (entry.path().stem() == file) {
      auto at = text.find(from);
      if (at == std::string::npos)
        ADD_FAILURE() << file << " does not hold " << from;
      else
        text.replace(at, from.size(), to);
    }
    texts.push_back(pack::ReadTableText(entry.path().string(), text, problems));
  }
  pack::World world(std::move(texts), base::DateTime(2024, 5, 1), problems);
  pack::CheckColumns(world, problems);
  pack::CheckWorld(world, problems);
  return problems;
}

TEST(Content, HasNothingToMend) {
  for (auto& problem : Check()) ADD_FAILURE() << problem.Text();
  pack::Problems problems;
  auto world = pack::World::Read(Tables, base::DateTime(2027, 6, 1), problems);
  for (auto& [name, table] : world.Tables()) EXPECT_GT(table.rows->Size(), 0u) << name << " has no rows";
}

TEST(Content, NewPlayersGetThingsThatExist) {
  pack::Problems problems;
  auto world = pack::World::Read(Tables, base::DateTime(2024, 5, 1), problems);
  std::istringstream lines(base::ReadFile("content/server/NewPlayer.txt"));
  int found = 0;
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string kind;
    int64_t id = 0;
    if (!(words >> kind >> id) || !world.Tables().contains(kind)) continue;
    EXPECT_TRUE(world.Of(kind).places.contains(id)) << line;
    ++found;
  }
  EXPECT_GT(found, 10);
}

TEST(Content, EveryBrokenRuleIsFound) {
  struct Case {
    const char *file, *from, *to, *reason;
  };
  for (auto& [file, from, to, reason] : {
           Case{"Honor", "| none        | 0 ", "| none        | 9 ", "the game needs the row 0"},
           Case{"SkillEffect", "| 15 | Burn", "| 16 | Burn", "Burn has the id 15"},
           Case{"RangeData", "0,0_0,1 ", "0,0_0;1 ", "\"0;1\" is no zone"},
           Case{"CombatZone", "  N  S↓ B2 S↓ N\n", "", "zone has 35 cells of 40"},
           Case{"CombatZone", "S↓ B2", "S↓ B3", "\"B3\" is no kind of zone"},
           Case{"CombatZone", "F_A", "F-A", "\"F-A\" is no placement"},
           Case{"Track", "2 0 0, 0 0 -1", "1 0 0, 0 0 -1", "does not end in an E zone"},
           Case{"Wave", "lesson-cones 1, lesson-wolves 6, ", "", "nobody in it walks"},
           Case{"LevelTable", "level = 1..59", "level = 2..60", "lacks level 1"},
           Case{"EvolutionRecipes", "ren-1 ", "ren-2 ", "no recipe in EvolutionRecipes leads to it"},
           Case{"SkillLevelUpRecipes", "level = 1..9", "level = 2..10", "no recipe of group 1 for level 1"},
           Case{"Unit", "attackRangeDataId = 101", "attackRangeDataId = 999", "RangeData has no 999"},
           Case{"Item", "| 2201001 | 2201001 |", "| 2201001 | can     |", "the picture of a stamina item"},
       }) {
    auto problems = Check(file, from, to);
    bool isFound = std::any_of(problems.begin(), problems.end(), [&](auto& problem) {
      return problem.Text().find(reason) != std::string::npos;
    });
    EXPECT_TRUE(isFound) << reason << " among " << problems.size();
  }
}

}
