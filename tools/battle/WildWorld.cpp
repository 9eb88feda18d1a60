/*
 * Fills the master data with made-up rows and draws battles from them. Fill uses no chance:
 * remainders of the row's id spread kinds and values, and also pick the ids by which rows refer to
 * each other, so the table sizes and the divisors belong together. Start needs the tables filled,
 * since it looks up the operation there; it draws difficulty and decks from its seed.
 */
#include "tools/battle/WildWorld.h"

#include <random>

#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"

namespace battle {

using namespace Battle;

namespace {

// Ids run from 1 to these counts, and references are made as 1 plus a remainder, which keeps them
// in that span. The count of ranges must match the rows that Fill writes by hand.
constexpr int64_t cards = 30, passives = 60, actives = 30, ranges = 6, enemies = 12;

// Three effects that differ from row to row, so that all kinds come up.
template <class Row> void SetEffects(Row& row, int64_t number) {
  auto effect = [&](int64_t slot) {
    // Gives 1 to 29. Row 1 gets 19, 1 and 12 in its three slots; as 7 and 29 share no divisor, 29
    // rows in sequence bring each type once in a slot.
    int64_t type = 1 + (number * 7 + slot * 11) % 29;
    return type;
  };
  auto range = [&](int64_t slot) { return 1 + (number + slot) % ranges; };
  row.rangeDataId1 = range(1), row.skillEffectId1 = effect(1), row.minValue1 = 5, row.maxValue1 = 40;
  row.rangeDataId2 = range(2), row.skillEffectId2 = effect(2), row.minValue2 = -10, row.maxValue2 = 30;
  // Only rows whose number divides by 3 have a third effect; the others carry -1 there.
  row.rangeDataId3 = range(3), row.skillEffectId3 = number % 3 ? -1 : effect(3), row.maxValue3 = 20;
  row.aliveTick1 = 1 + int32_t(number % 9), row.aliveTick2 = 3, row.aliveTick3 = 2;
  // Start draws levels from 1 to 10, so this limit and that draw go together.
  row.maxLevel = 10;
}

// Each value follows a remainder of the id with its own divisor, so that role, cost, times and
// skills combine differently from card to card. Card 7, for example, is an Attacker of section A
// with cost 10, respawn 4500 and cool time 500.
CharacterCardObzekt::Obzekt Card(int64_t id) {
  static constexpr const char* roles[] = {"Fighter",   "Attacker", "Guardian",
                                          "FullForce", "Sniper",   "OverForce"};
  int32_t n = int32_t(id);
  // The destruct skill is always five places from the active one, so the two differ. Passive
  // skills may coincide: card 20 gets 41, 1 and 41.
  return {.id = id,
          .role = roles[id % 6],
          .sectionType = id % 2 ? "A" : "B",
          .weaponType = "Katana",
          .summonCost = 8 + n % 5,
          .respawnTick = 3000 + 500 * (n % 4),
          .awakeId = 1,
          .minLevel = 1,
          .maxLevel = 10,
          .growthKind = 1 + n % 3,
          .maxHpMin = 300,
          .maxHpMax = 900,
          .attackMin = 30,
          .attackMax = 90,
          .attackCoolTick = 500 + 100 * (n % 7),
          .attackRangeDataId = 1 + id % 3,
          .defenseMin = 5,
          .defenseMax = 20,
          .forceDefenseMin = 5,
          .forceDefenseMax = 20,
          .blockRangeDataId = 4,
          .modelName = "1",
          .activeSkillId = 1 + id % actives,
          .destructSkillId = 1 + (id + 5) % actives,
          .passiveSkill1Id = 1 + (id * 2) % passives,
          .passiveSkill2Id = 1 + (id * 3) % passives,
          .passiveSkill3Id = 1 + (id * 5) % passives};
}

// Strength and speed grow with the id: enemy 4 flies with 220 life, attack 40 and speed 1120. Only
// the last id is a boss, and ids that are even have no second passive skill.
EnemyObzekt::Obzekt EnemyRow(int64_t id) {
  int32_t n = int32_t(id);
  return {.id = id,
          .moveType = id % 4 == 0 ? "Fly" : "Walk",
          .isBoss = id == enemies,
          .maxHp = 100 + 30 * n,
          .atk = 20 + 5 * n,
          .attackCoolTick = 700,
          .attackRangeDataId = 5,
          .isForce = id % 3 == 0,
          .def = 3 * n,
          .forceDef = 2 * n,
          .moveSpead = 600 + 130 * n,
          .score = 10 * n,
          .passiveSkill1Id = 1 + (id * 4) % passives,
          .passiveSkill2Id = id % 2 ? 1 + (id * 7) % passives : 0};
}

// A way with up to four stops, and behind them perhaps the mark that leads back to the first.
TrackObzekt::Obzekt TrackRow(int64_t id, int32_t x, std::vector<Coord> stops, bool isLoop = false) {
  // All tracks start in row 6, the bottom row of the zone that Fill builds.
  TrackObzekt::Obzekt row{.id = id, .startX = x, .startY = 6};
  auto set = [&](std::size_t slot, int32_t& wait, int32_t& stopX, int32_t& stopY) {
    // -1 stays in each slot without a stop. Stops wait 0 and 1 in turn; a loop with four stops has
    // its mark in the fifth slot, so a fifth stop would leave no room for it.
    wait = -1;
    if (slot < stops.size()) wait = int32_t(slot) % 2, stopX = stops[slot].x, stopY = stops[slot].y;
    if (slot == stops.size() && isLoop) wait = stopX = stopY = Track::LOOP_KEY;
  };
  set(0, row.Destination1Wait, row.Destination1X, row.Destination1Y);
  set(1, row.Destination2Wait, row.Destination2X, row.Destination2Y);
  set(2, row.Destination3Wait, row.Destination3X, row.Destination3Y);
  set(3, row.Destination4Wait, row.Destination4X, row.Destination4Y);
  set(4, row.Destination5Wait, row.Destination5X, row.Destination5Y);
  for (auto* wait :
       {&row.Destination6Wait, &row.Destination7Wait, &row.Destination8Wait, &row.Destination9Wait,
        &row.Destination10Wait, &row.Destination11Wait, &row.Destination12Wait})
    *wait = -1;
  return row;
}

// The remainders by 11 keep all four enemies within 1 to 11, so the boss with id 12 can't slip in.
// They are always four different ones: first 2 brings 2, 3, 6 and 8, first 11 brings 11, 1, 4 and
// 6.
EnemySquadObzekt::Obzekt SquadRow(int64_t id, int32_t track, int32_t first) {
  EnemySquadObzekt::Obzekt row{.id = id, .trackId = track};
  row.enemyId1 = first, row.enemyWait1 = 300;
  row.enemyId2 = first % 11 + 1, row.enemyWait2 = 900;
  row.enemyId3 = (first + 3) % 11 + 1, row.enemyWait3 = 1200;
  row.enemyId4 = (first + 5) % 11 + 1, row.enemyWait4 = 700;
  return row;
}

}

void WildWorld::Fill() {
  using Data = Vorn::MasterDataCollection;
  // Seven by seven: roads in the columns 1, 3 and 5, roofs beside them.
  std::string zone, placement;
  // Cells are parted by commas and rows by slashes, and both texts must have the same seven by
  // seven cells. Row 0 of the zone becomes B1,E,B2,E,B1,E,B2. On the roads the placement is F_A in
  // rows 1 to 5 and N_N in the first and last row.
  for (int y = 0; y < 7; ++y) {
    const char* road = y == 0 ? "E" : y == 6 ? "S↓" : "A│";
    zone += fmt::format("{}B1,{},B2,{},B1,{},B2", y ? "/" : "", road, road, road);
    const char* place = y % 6 ? "F_A" : "N_N";
    placement += fmt::format("{}F_N,{},F_C,{},F_N,{},F_C", y ? "/" : "", place, place, place);
  }
  Vorn::Fill(Data::combatZoneMaster,
             {{.id = 1, .sizeX = 7, .sizeY = 7, .zone = zone, .placementData = placement}});
  // The first four end in row 0. The fifth goes round between rows 2 and 4 and never gets there;
  // only the crowd uses it.
  Vorn::Fill(Data::trackMaster, {TrackRow(1, 1, {{1, 0}}), TrackRow(2, 3, {{3, 3}, {5, 3}, {5, 0}}),
                                 TrackRow(3, 5, {{5, 4}, {1, 4}, {1, 2}, {3, 0}}), TrackRow(4, 3, {{3, 0}}),
                                 TrackRow(5, 1, {{1, 4}, {5, 4}, {5, 2}, {1, 2}}, true)});
  // Cards attack with ranges 1 to 3 and block with 4, enemies attack with 5, and skills may name
  // any of the six.
  Vorn::Fill(
      Data::rangeDataMaster,
      {{.id = 1, .pickType = "Enemy", .pickCount = 2, .relativeZones = "0,0_0,1_1,0_-1,0_0,-1"},
       {.id = 2,
        .pickType = "Enemy",
        .pickCount = 5,
        .relativeZones = "0,0_0,1_0,2_1,1_-1,1_1,0_-1,0_0,-1_0,-2"},
       {.id = 3, .pickType = "Enemy_Walk", .pickCount = 3, .relativeZones = "0,0_0,1_0,2_0,3_1,0_-1,0"},
       {.id = 4, .pickType = "Enemy_Walk", .pickCount = 2, .relativeZones = "0,0"},
       {.id = 5, .pickType = "Player", .pickCount = 2, .relativeZones = "0,0_0,1_1,0_-1,0"},
       {.id = 6, .pickType = "Piece", .pickCount = 9, .relativeZones = "0,0_0,1_1,0_-1,0_0,-1_1,1_-1,-1"}});

  std::vector<SkillEffectObzekt::Obzekt> effects;
  // Rows are taken from the enum itself, so a new effect type gets its row without a change here.
  // The triggers below work the same way.
  for (auto& [name, type] : base::EnumEntries<SkillEffectType>) effects.push_back({int64_t(type), name});
  Vorn::Fill(Data::skillEffectMaster, effects);
  std::vector<TriggerDataObzekt::Obzekt> triggers;
  for (auto& [name, type] : base::EnumEntries<TimingType>) triggers.push_back({int64_t(type), name, 2});
  Vorn::Fill(Data::triggerDataMaster, triggers);

  std::vector<PassiveSkillObzekt::Obzekt> passiveRows;
  for (int64_t id = 1; id <= passives; ++id) {
    // Triggers run from 0 to 12; passive skills 13, 26, 39 and 52 get 0.
    auto& row = passiveRows.emplace_back(PassiveSkillObzekt::Obzekt{.id = id, .triggerId = id % 13});
    SetEffects(row, id);
    row.needRecastTime = int32_t(id % 4);
  }
  Vorn::Fill(Data::passiveSkillMaster, passiveRows);
  std::vector<ActiveSkillObzekt::Obzekt> activeRows;
  for (int64_t id = 1; id <= actives; ++id) {
    auto& row = activeRows.emplace_back(
        ActiveSkillObzekt::Obzekt{.id = id, .needGaugeAmount = 500 + 100 * int32_t(id)});
    // The shift by 3 gives an active skill other effects and ranges than the passive skill with
    // the same id.
    SetEffects(row, id + 3);
    row.needRecastTime = int32_t(id % 8);
  }
  Vorn::Fill(Data::activeSkillMaster, activeRows);

  std::vector<CharacterCardObzekt::Obzekt> cardRows;
  for (int64_t id = 1; id <= cards; ++id) cardRows.push_back(Card(id));
  Vorn::Fill(Data::characterCardMaster, cardRows);
  Vorn::Fill(Data::awakeMaster, {{.id = 1, .awake1ParamCoef = 1100, .awake2ParamCoef = 1201}});
  Vorn::Fill(Data::skinMaster, {{.id = 1, .modelId = 11, .skinCategory = 1, .modelScale = 1000}});

  std::vector<EnemyObzekt::Obzekt> enemyRows;
  for (int64_t id = 1; id <= enemies; ++id) enemyRows.push_back(EnemyRow(id));
  enemyRows.push_back(
      {.id = 50, .isBoss = true, .maxHp = 3000, .atk = 60, .attackCoolTick = 1500, .attackRangeDataId = 5});
  // Too strong to fall, too busy to arrive.
  auto& crowd = enemyRows.emplace_back(EnemyRow(2));
  // The life is still below the 2,147,483,647 that a signed 32-bit number can hold.
  crowd.id = 60, crowd.maxHp = 2'000'000'000, crowd.atk = 1;
  Vorn::Fill(Data::enemyMaster, enemyRows);
  Vorn::Fill(Data::fixedBossMaster, {{.id = 1,
                                      .enemyId = 50,
                                      .zoneData = "N,N,N,N,N,N,N/N,N,A,A,A,N,N/N,N,A,A,A,N,N/N,N,N,"
                                                  "N,N,N,N/N,N,N,N,N,N,N/N,N,N,N,N,N,N/N,N,N,N,N,N,N",
                                      .positionX = 3500,
                                      .positionY = 1500}});

  std::vector<EnemySquadObzekt::Obzekt> squads;
  // Squads take tracks 1 to 4 in turn. Their first enemy is one above the squad's id until squad
  // 11, which starts again with enemy 1.
  for (int32_t id = 1; id <= 12; ++id) squads.push_back(SquadRow(id, (id - 1) % 4 + 1, id % 11 + 1));
  EnemySquadObzekt::Obzekt boss{.id = 20, .trackId = 2, .enemyId1 = int32_t(enemies), .enemyWait1 = 500};
  squads.push_back(boss);
  EnemySquadObzekt::Obzekt crowdSquad{.id = 21, .trackId = 5};
  // Sets every enemy slot of the row, however many it has. The type check comes at compile time,
  // so members of other types are never assigned; the name check leaves trackId alone.
  base::ForEachMember<EnemySquadObzekt::Obzekt>([&](auto member) {
    if constexpr (std::is_same_v<typename decltype(member)::Type, int32_t>) {
      if (member.name.starts_with("enemyId")) member.of(crowdSquad) = 60;
      if (member.name.starts_with("enemyWait")) member.of(crowdSquad) = 100;
    }
  });
  squads.push_back(crowdSquad);
  Vorn::Fill(Data::enemySquadMaster, squads);

  std::vector<WaveObzekt::Obzekt> waves;
  for (int32_t id = 1; id <= 9; ++id) {
    // The comparison gives 1 or 0, so waves 3, 6 and 9 have the fixed boss with id 1 and the
    // others have none.
    WaveObzekt::Obzekt wave{.id = id, .combatZoneId = 1, .fixedBossId = id % 3 == 0, .timeLimit = 40};
    wave.enemySquadId1 = id, wave.enemySquadId2 = id % 12 + 1, wave.waitTime2 = 3;
    wave.enemySquadId3 = (id + 4) % 12 + 1, wave.waitTime3 = 7;
    // Squad 20, with the boss of id 12, comes in waves 4 and 8. Wave 4 thus has squads 4, 5, 9 and
    // 20.
    wave.enemySquadId4 = id % 4 == 0 ? 20 : (id + 7) % 12 + 1, wave.waitTime4 = 10;
    waves.push_back(wave);
  }
  waves.push_back({.id = 10, .combatZoneId = 1, .enemySquadId1 = 21, .enemySquadId2 = 21, .waitTime2 = 1});
  Vorn::Fill(Data::waveMaster, waves);
  std::vector<WaveGroupObzekt::Obzekt> groups;
  std::vector<OperationObzekt::Obzekt> rows;
  // Group and wave share their id. Start relies on this when it writes a group's id as WaveId.
  for (int32_t id = 1; id <= 10; ++id) groups.push_back({.id = id, .waveId1 = id});
  for (int32_t id = 1; id <= operations; ++id) {
    OperationObzekt::Obzekt row{.id = id,
                                .waveGroup1 = id,
                                .waveGroup2 = id + 3,
                                .MaxLife = 12,
                                .startSummonCost = 30,
                                .maxSummonCost = 100,
                                .SummonCostRecovery = 3,
                                .waveCostRate = 700,
                                .SummonCostRecoveryInterval1 = 600,
                                .SummonCostRecoveryInterval2 = 400,
                                .startSkillCost = 1500,
                                .skillCostRecovery1 = 5,
                                .skillCostRecovery2 = 9,
                                .addDifficltyLevel2 = 3};
    // Group 10 holds the crowd's wave. The 0 stands for no second group, and Start passes over it.
    if (id == crowded) row.waveGroup1 = 10, row.waveGroup2 = 0;
    rows.push_back(row);
  }
  Vorn::Fill(Data::waveGroupMaster, groups);
  Vorn::Fill(Data::operationMaster, rows);
}

// The same seed always gives the same start, as long as the order of the draws stays: difficulty
// first, then level, card and awake count for each card. SelfId is left to the caller.
BattleStart WildWorld::Start(int64_t operation, uint32_t seed) {
  std::mt19937 random(seed);
  BattleStart start{.OperationId = operation, .RoomId = std::to_string(seed)};
  start.data.Difficulty = int64_t(random() % 10);
  for (int32_t group : Vorn::MasterDataCollection::FindOperation(operation)->WaveGroups()) {
    if (group) start.data.WaveInfoList.push_back(VORN::WaveInfo{.WaveId = group});
  }
  for (int64_t id : {30, 10, 20}) {
    VORN::RoomMember member;
    member.UserId = id;
    for (int i = 0; i < 8; ++i) {
      int32_t level = 1 + int32_t(random() % 10);
      // The same card may be drawn twice for a deck. The three passive levels cover the lowest,
      // the card's own and the highest level.
      member.UserCharacterCardInfo.push_back(
          VORN::UserCardInfo{.CharacterCardId = 1 + int64_t(random() % cards),
                             .AwakeCount = int32_t(random() % 3),
                             .Level = level,
                             .ActiveSkillLevel = level,
                             .PassiveSkill1Level = 1,
                             .PassiveSkill2Level = level,
                             .PassiveSkill3Level = 10,
                             .DestructSkillLevel = 1});
    }
    start.RoomMembers[id] = member;
  }
  return start;
}

}
