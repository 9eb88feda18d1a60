/*
 * Holds rows for the master tables in plain vectors and hands them to the shared tables of
 * MasterDataCollection in one go. Rows find each other by id: an operation names wave groups,
 * these name waves, a wave names its zone and squad, and a squad names its track and enemies.
 * Changes to the vectors reach the shared tables only through Fill, so they have to be made before
 * it. Whoever adds or renumbers a row must keep the ids that point to it in step.
 */
#pragma once

// A small world to fight in. One road runs along the bottom row from the enemies' start at its right end to
// the players' edge at its left, with roofs above it:
//
//   B B B B B      y = 1
//   E A A A S      y = 0
//
// A test changes rows as it likes and calls Begin. The one enemy of a wave comes late unless the test hurries
// it. Two members, 3 and 7, bring one card each; 7 is the player.

#include "core/Battle/Field/Track.h"
#include "core/Battle/Skills/SkillEffectType.h"
#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

struct TestWorld {
  // A slash parts the rows of the field and a comma its columns; the bottom row comes first. Both
  // strings need sizeY rows of sizeX entries, here 2 of 5.
  std::vector<CombatZoneObzekt::Obzekt> fields{{.id = 1,
                                                .sizeX = 5,
                                                .sizeY = 2,
                                                .zone = "E,A│,A│,A│,S←/B1,B1,B1,B1,B1",
                                                .placementData = "N_N,F_N,F_C,F_A,N_N/F_N,F_N,F_N,F_N,F_N"}};
  std::vector<TrackObzekt::Obzekt> tracks{Road()};
  // relativeZones lists x,y steps from the zone in the middle, parted by underscores: range 1
  // covers that zone, the one to its right and the one above. Cards attack with range 1 and block
  // with range 2, the enemy attacks with range 3, and ranges 4 and 5 are there for skills.
  std::vector<RangeDataObzekt::Obzekt> ranges{
      {.id = 1, .pickType = "Enemy", .pickCount = 1, .relativeZones = "0,0_1,0_0,1"},
      {.id = 2, .pickType = "Enemy", .pickCount = 1, .relativeZones = "0,0"},
      {.id = 3, .pickType = "Unit", .pickCount = 9, .relativeZones = "0,0_0,1_1,0_0,-1_-1,0"},
      {.id = 4, .pickType = "Piece", .pickCount = 1, .relativeZones = "0,0"},
      {.id = 5, .pickType = "Enemy", .pickCount = 99, .relativeZones = "0,0_1,0_2,0_3,0_-1,0"}};
  std::vector<EnemyObzekt::Obzekt> enemies{{.id = 1,
                                            .moveType = "Walk",
                                            .maxHp = 100,
                                            .atk = 10,
                                            .attackCoolTick = 1000,
                                            .attackRangeDataId = 3,
                                            .moveSpead = 1500,
                                            .score = 10}};
  // The one enemy walks track 1, which is Road below.
  std::vector<EnemySquadObzekt::Obzekt> squads{{.id = 1, .trackId = 1, .enemyId1 = 1, .enemyWait1 = 1000}};
  std::vector<FixedBossObzekt::Obzekt> bosses;
  // The two waves differ in their id alone. The operation names only the first group, so wave 2
  // stays out of the battle until a test sets waveGroup2.
  std::vector<WaveObzekt::Obzekt> waves{{.id = 1, .combatZoneId = 1, .enemySquadId1 = 1, .waitTime1 = 9999},
                                        {.id = 2, .combatZoneId = 1, .enemySquadId1 = 1, .waitTime1 = 9999}};
  std::vector<WaveGroupObzekt::Obzekt> groups{{.id = 1, .waveId1 = 1}, {.id = 2, .waveId1 = 2}};
  // Tests count on these numbers: 100 at the start less 30 for a card leaves 70, and nothing goes
  // above 200.
  std::vector<OperationObzekt::Obzekt> operations{{.id = 1,
                                                   .waveGroup1 = 1,
                                                   .MaxLife = 5,
                                                   .startSummonCost = 100,
                                                   .maxSummonCost = 200,
                                                   .SummonCostRecovery = 10,
                                                   .waveCostRate = 500,
                                                   .SummonCostRecoveryInterval1 = 2000,
                                                   .SummonCostRecoveryInterval2 = 2000}};
  // Road and Card stand further down, which is fine: initialisers of members see the whole class.
  std::vector<CharacterCardObzekt::Obzekt> cards{Card(1), Card(2)};
  std::vector<AwakeObzekt::Obzekt> awakes{{.id = 1}};
  std::vector<SkinObzekt::Obzekt> skins{{.id = 1, .modelId = 11, .skinCategory = 1, .modelScale = 1000}};
  // Skills, passives and triggers start empty. A test that adds some must also put their ids into
  // the cards that are to have them.
  std::vector<ActiveSkillObzekt::Obzekt> skills;
  std::vector<PassiveSkillObzekt::Obzekt> passives;
  std::vector<TriggerDataObzekt::Obzekt> triggers;

  static TrackObzekt::Obzekt Road() {
    // Column 4 is the last of the five, where S stands. The start's row and the first stop are
    // left at the defaults of the row type.
    TrackObzekt::Obzekt road{.id = 1, .startX = 4};
    // One stop at the edge; the other slots are empty.
    road.Destination2Wait = road.Destination3Wait = road.Destination4Wait = road.Destination5Wait =
        road.Destination6Wait = road.Destination7Wait = road.Destination8Wait = road.Destination9Wait =
            road.Destination10Wait = road.Destination11Wait = road.Destination12Wait = -1;
    return road;
  }
  // Cards made here differ only in their id. Lowest and highest values are equal, so a unit has
  // 1000 Hp and 50 attack at level 1 as at level 10, and tests can count with fixed numbers. The
  // awake and range ids must exist in the vectors above.
  static CharacterCardObzekt::Obzekt Card(int64_t id) {
    return {.id = id,
            .role = "Fighter",
            .sectionType = "A",
            .weaponType = "Katana",
            .summonCost = 30,
            .respawnTick = 10000,
            .awakeId = 1,
            .minLevel = 1,
            .maxLevel = 10,
            .growthKind = 1,
            .maxHpMin = 1000,
            .maxHpMax = 1000,
            .attackMin = 50,
            .attackMax = 50,
            .attackCoolTick = 800,
            .attackRangeDataId = 1,
            .blockRangeDataId = 2,
            .modelName = "1"};
  }

  // Changes no row of its own, so a test may alter the vectors and call it again.
  void Fill() const {
    using Data = Vorn::MasterDataCollection;
    Vorn::Fill(Data::combatZoneMaster, fields);
    Vorn::Fill(Data::trackMaster, tracks);
    Vorn::Fill(Data::rangeDataMaster, ranges);
    Vorn::Fill(Data::enemyMaster, enemies);
    Vorn::Fill(Data::enemySquadMaster, squads);
    Vorn::Fill(Data::fixedBossMaster, bosses);
    Vorn::Fill(Data::waveMaster, waves);
    Vorn::Fill(Data::waveGroupMaster, groups);
    Vorn::Fill(Data::operationMaster, operations);
    Vorn::Fill(Data::characterCardMaster, cards);
    Vorn::Fill(Data::awakeMaster, awakes);
    Vorn::Fill(Data::skinMaster, skins);
    Vorn::Fill(Data::activeSkillMaster, skills);
    Vorn::Fill(Data::passiveSkillMaster, passives);
    Vorn::Fill(Data::triggerDataMaster, triggers);
    std::vector<SkillEffectObzekt::Obzekt> effects;
    // The effect table comes straight from the enum: each row's id is the number of its type. A
    // new enumerator gets its row without a change here.
    for (auto& [name, type] : base::EnumEntries<SkillEffectType>) effects.push_back({int64_t(type), name});
    Vorn::Fill(Data::skillEffectMaster, effects);
  }
};

}
