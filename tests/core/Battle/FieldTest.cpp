#include "core/Battle/Utility.h"
#include "tests/core/Battle/BattleFixture.h"

namespace Battle {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Zone, Coordinates) {
  EXPECT_EQ(Zone::ConvertCoord(0, 0), 32896);
  EXPECT_EQ(Zone::ConvertXY(32896), Coord(0, 0));
  EXPECT_EQ(Zone::ConvertXY(Zone::ConvertCoord(-1, 5)), Coord(-1, 5));
}

TEST(Zone, CellsOfTheTables) {
  using enum Piece::DirectionType;
  struct Case {
    const char *section, *placement;
    Zone::SectionType type;
    Piece::DirectionType direction, unitDirection;
    bool isAllowSummon;
    Zone::ScoreType score;
  };
  for (auto& [section, placement, type, direction, unitDirection, isAllowSummon, score] : {
           Case{"A┐", "T_A", Zone::SectionType::A, Left, Up, true, Zone::ScoreType::Amazing},
           Case{"S↓", "N_C", Zone::SectionType::S, Down, Up, false, Zone::ScoreType::Cool},
           Case{"A9", "F_X", Zone::SectionType::N, Up, Up, true, Zone::ScoreType::None},
           Case{"B2", "→", Zone::SectionType::B, Up, Right, true, Zone::ScoreType::None},
       }) {
    Zone zone(1, 2, section, placement);
    EXPECT_EQ(zone.Type, type) << section;
    EXPECT_EQ(zone.ZoneDirectionType, direction) << section;
    EXPECT_EQ(zone.UnitDirectionType, unitDirection) << placement;
    EXPECT_EQ(zone.IsAllowSummon, isAllowSummon) << placement;
    EXPECT_EQ(zone.Score, score) << placement;
  }
  EXPECT_EQ(Zone(0, 0, "B2", "F_N").UnitPositionY, 0.25f);
  EXPECT_EQ(Zone(0, 0, "B2", "F_N").PrefabNo, "07");
}

TEST_F(BattleTest, AFieldNeedsACellForEveryZone) {
  CombatZoneObzekt::Obzekt row{
      .sizeX = 3, .sizeY = 2, .zone = "E,E,A1,S↑/E,E,A2", .placementData = "F,F,F/F,F,F"};
  CombatZone field(row);
  EXPECT_EQ(field.GetZone({2, 1})->Type, Zone::SectionType::A);
  EXPECT_EQ(field.GetZone({3, 0}), nullptr);
  EXPECT_EQ(field.GetZone({-1, 0}), nullptr);
  row.zone = "E,E/E,E,A2";
  EXPECT_THAT(CombatZone(row).Zones(), IsEmpty());
  // Cells of later rows move forward.
  EXPECT_THAT(SplitSectionPlacement("N,A,A/N,A", 3, 2), ElementsAre("N", "A", "A", "N", "A"));
}

TEST_F(BattleTest, RangesAreWrittenAsOffsets) {
  EXPECT_THAT(RangeData::SpritRelativeZones("0,1_0,2_x,3_5"), ElementsAre(Coord{0, 1}, Coord{0, 2}));
}

TEST_F(BattleTest, TargetsAreSearchedInTheOrderOfTheRange) {
  world.ranges = {{.id = 1, .pickType = "Enemy", .pickCount = 1, .relativeZones = "0,0_0,1_0,2"},
                  {.id = 2, .pickType = "enemy_walk", .pickCount = 2, .relativeZones = "0,1_0,2"}};
  ASSERT_TRUE(Begin());
  auto pick = [&](int64_t range, int32_t x, Piece::DirectionType direction) {
    auto data = RangeData::Read(range);
    std::vector<int32_t> ids;
    for (auto* piece : battle->PickTarget(battle->CombatZone->GetZone({x, 0}), &*data, direction))
      ids.push_back(piece->Id);
    return ids;
  };
  auto &far = Place(3), &near = Place(2), &second = Place(2), &flying = Place(3);
  flying.移動種別 = Piece::MoveType::Fly;
  EXPECT_THAT(pick(1, 1, Piece::DirectionType::Right), ElementsAre(near.Id));
  EXPECT_THAT(pick(2, 1, Piece::DirectionType::Right), ElementsAre(near.Id, second.Id));
  EXPECT_THAT(pick(2, 2, Piece::DirectionType::Right), ElementsAre(far.Id));
  EXPECT_THAT(pick(2, 4, Piece::DirectionType::Left), ElementsAre(far.Id, near.Id));
  EXPECT_THAT(pick(2, 1, Piece::DirectionType::Up), IsEmpty());
}

TEST_F(BattleTest, SquadsEnterOnTheirSchedule) {
  world.waves[0].waitTime1 = 3;
  world.squads[0].enemyWait2 = 500;
  world.squads[0].enemyId2 = 1;
  world.squads[0].enemyId3 = 1; // without a wait: no enemy
  ASSERT_TRUE(Begin());
  EXPECT_EQ(battle->CurrentWaveEnemyCount(), 2);
  std::vector<int> notices, entries;
  for (int tick = 1; tick <= 80; ++tick) {
    Run(1);
    if (!updates->もうすぐ入場.empty()) notices.push_back(tick);
    if (!updates->入場された方.empty()) entries.push_back(tick);
    updates->使い終わった();
  }
  EXPECT_THAT(notices, ElementsAre(30));
  EXPECT_THAT(entries, ElementsAre(61, 70));
}

TEST_F(BattleTest, AnOperationHasAWaveForEveryGroup) {
  world.operations[0].waveGroup3 = 2;
  world.operations[0].SummonCostRecoveryInterval2 = 600;
  ASSERT_TRUE(Begin());
  auto& operation = *battle->Operation;
  EXPECT_TRUE(operation.NextWave());
  EXPECT_EQ(operation.GetCurrentSummonCostRecovery(), 10);
  EXPECT_FALSE(operation.NextWave());
  BattleRandom random;
  EXPECT_EQ(WaveGroup().GachaWaveId(random), -1);
}

TEST_F(BattleTest, BattlesThatCantBeFoughtDontBegin) {
  struct Case {
    const char* what;
    std::function<void(TestWorld&, BattleStart&)> change;
  };
  for (auto& [what, change] : std::vector<Case>{
           {"no operation chosen", [](auto&, auto& start) { start.OperationId = 0; }},
           {"no operation row", [](auto& world, auto&) { world.operations.clear(); }},
           {"no wave row", [](auto& world, auto&) { world.waves.clear(); }},
           {"no field", [](auto& world, auto&) { world.waves[0].combatZoneId = 9; }},
           {"a short field", [](auto& world, auto&) { world.fields[0].zone = "E,S←"; }},
           {"a missing fixed boss", [](auto& world, auto&) { world.waves[0].fixedBossId = 9; }},
           {"a fixed boss without an enemy",
            [](auto& world, auto&) {
              world.waves[0].fixedBossId = 1;
              world.bosses = {{.id = 1, .enemyId = 9, .zoneData = "A,A,A,A,A/A,A,A,A,A"}};
            }},
           {"a missing enemy", [](auto& world, auto&) { world.squads[0].enemyId1 = 9; }},
           {"a missing track", [](auto& world, auto&) { world.squads[0].trackId = 9; }},
           {"two bosses",
            [](auto& world, auto&) {
              world.enemies[0].isBoss = true;
              world.squads[0].enemyId2 = 1, world.squads[0].enemyWait2 = 100;
            }},
           {"a missing card", [](auto& world, auto&) { world.cards.pop_back(); }},
           {"fewer waves than groups",
            [](auto& world, auto& start) {
              world.operations[0].waveGroup2 = 2;
              start.data.WaveInfoList = {VORN::WaveInfo{.WaveId = 1}};
            }},
           {"a later wave without a row",
            [](auto& world, auto& start) {
              world.operations[0].waveGroup2 = 2;
              start.data.WaveInfoList = {VORN::WaveInfo{.WaveId = 1}, VORN::WaveInfo{.WaveId = 99}};
            }},
       }) {
    world = {};
    start = {.OperationId = 1};
    change(world, start);
    EXPECT_FALSE(Begin()) << what;
  }
  world = {};
  start = {.OperationId = 1};
  EXPECT_TRUE(Begin());
}

TEST_F(BattleTest, DurationsAreTicks) {
  for (auto [millisec, ticks] : std::vector<std::pair<int, int>>{{0, 0},
                                                                 {100, 2},
                                                                 {200, 4},
                                                                 {300, 5},
                                                                 {400, 7},
                                                                 {500, 8},
                                                                 {600, 10},
                                                                 {700, 11},
                                                                 {800, 13},
                                                                 {900, 14},
                                                                 {1000, 15},
                                                                 {1200, 19},
                                                                 {1500, 23},
                                                                 {2000, 30},
                                                                 {2500, 38},
                                                                 {90000, 1350}}) {
    EXPECT_EQ(Utility::MillisecToTick(millisec), ticks) << millisec;
  }
}

}
}
