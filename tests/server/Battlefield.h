#pragma once

#include "base/Clock.h"
#include "server/Battles/BattleRooms.h"
#include "tests/server/SmallWorld.h"

// One stage with one battle, which costs 4 stamina, and its boss.
struct Battlefield {
  static constexpr int64_t Battle = 1001, BossBattle = 1101;

  Battlefield() {
    using Vorn::Fill, Vorn::MasterDataCollection;
    auto now = base::Clock::UtcNow();
    auto day = base::TimeSpan::FromDays(1);
    Fill(MasterDataCollection::seasonMaster,
         {{.id = 3, .stageGroupId = 1, .seasonRewardGroupId = 1, .startAt = now - day, .endAt = now + day}});
    Fill(MasterDataCollection::stageMaster, {{.id = 1,
                                              .groupId = 1,
                                              .order = 1,
                                              .durability = 20,
                                              .bossChallengeLimit = 2,
                                              .penaltyRate = 50,
                                              .bossEnemyId = 9,
                                              .bossBattleGroupId = 2,
                                              .normalBattleGroupId = 1}});
    Fill(MasterDataCollection::enemyMaster, {{.id = 9, .maxHp = 5000}});
    Fill(MasterDataCollection::battleGroupMaster,
         {{.id = 1, .groupId = 1, .battle1Id = Battle}, {.id = 2, .groupId = 2, .battle1Id = BossBattle}});
    Fill(MasterDataCollection::battleMaster, {{.id = Battle,
                                               .operationId = 1,
                                               .progress = 20,
                                               .stamina = 4,
                                               .baseContribution = 100,
                                               .difficultyLevel = 12,
                                               .winRewardGroupId = 5,
                                               .winRewardCount = 2,
                                               .winExp = 80,
                                               .scoreBorderS = 900,
                                               .scoreBorderA = 500},
                                              {.id = BossBattle, .operationId = 1}});
    Fill(MasterDataCollection::battleRewardMaster,
         {{.id = 1, .groupId = 5, .weight = 1, .contentType = "Gold", .contentQuantity = 7}});
    Fill(MasterDataCollection::operationMaster, {{.id = 1, .waveGroup1 = 1, .waveGroup2 = 1}});
    Fill(MasterDataCollection::waveGroupMaster, {{.id = 1, .waveId1 = 77}});
    Fill(MasterDataCollection::userExpTableMaster,
         {{.id = 1, .rank = 1, .expMax = 69}, {.id = 2, .rank = 2, .expMin = 70, .expMax = 169}});
  }
};

// A server with battle rooms, listening.
struct BattleServer : Battlefield, WorldServer {
  server::Relations relations{database, players};
  server::Chat chat{database, players, circles, relations, possessions};
  server::Seasons seasons{database};
  server::Raids raids{database, players, seasons};
  server::RaidWatch watch{raids, circles};
  server::BattleRooms rooms{database, players, circles, possessions, raids, watch, chat};

  BattleServer() {
    RegisterBattles(hubs, rooms);
    RegisterRaids(hubs, watch, raids, circles);
    Listen();
  }
  // The rooms go after the last connection.
  ~BattleServer() { listener.reset(); }
};
