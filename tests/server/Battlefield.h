#pragma once

#include "base/Clock.h"
#include "core/Master/NamedRows.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "server/Badges/Badges.h"
#include "server/Battles/BattleRooms.h"
#include "server/LoginBonus/Checkins.h"
#include "tests/core/Battle/TestWorld.h"
#include "tests/server/SmallWorld.h"

// One stage on the road of Battle::TestWorld. Its battle costs 4 stamina and has two waves of three enemies,
// which one fighter on the road holds off and which win without one. Its boss outlasts the 30 seconds that it
// gives, and can be fought at two difficulties. The third battle has no end.
struct Battlefield {
  static constexpr int64_t FirstBattle = 1001, BossBattle = 1101, HardBossBattle = 1102, EndlessBattle = 1002,
                           Lesson = Vorn::NamedRows::LessonBattle;
  static constexpr int32_t BossHp = 5000;

  Battlefield() {
    FillRoad();
    FillRaid();
  }

private:
  static void FillRoad() {
    Battle::TestWorld world;
    world.cards = {world.Card(SmallWorld::Fighter), world.Card(SmallWorld::Archer)};
    for (auto& card : world.cards) card.uniqueCardId = card.id;
    world.cards[0].activeSkillId = 5;
    world.cards[1].sectionType = "B";
    world.skills = {{.id = 5,
                     .rangeDataId1 = 5,
                     .minValue1 = 200,
                     .skillEffectId1 = int64_t(Battle::SkillEffectType::HpFixDamage),
                     .skillEffectId2 = -1,
                     .skillEffectId3 = -1,
                     .needRecastTime = 60,
                     .maxLevel = 1}};
    world.enemies.push_back(
        {.id = 9, .isBoss = true, .maxHp = BossHp, .attackRangeDataId = 3, .moveSpead = 500});
    world.squads = {{.id = 1,
                     .trackId = 1,
                     .enemyId1 = 1,
                     .enemyWait1 = 100,
                     .enemyId2 = 1,
                     .enemyWait2 = 2000,
                     .enemyId3 = 1,
                     .enemyWait3 = 2000},
                    {.id = 2, .trackId = 1, .enemyId1 = 9, .enemyWait1 = 100}};
    world.waves = {{.id = 1, .combatZoneId = 1, .enemySquadId1 = 1, .waitTime1 = 2},
                   {.id = 2, .combatZoneId = 1, .timeLimit = 30, .enemySquadId1 = 2, .waitTime1 = 2},
                   {.id = 3, .combatZoneId = 1, .enemySquadId1 = 1, .waitTime1 = 99999}};
    world.groups.push_back({.id = 3, .waveId1 = 3});
    for (int32_t id : {2, 3}) {
      world.operations.push_back(world.operations[0]);
      world.operations.back().id = world.operations.back().waveGroup1 = id;
    }
    world.operations[0].waveGroup2 = 1;
    world.Fill();
  }

  static void FillRaid() {
    using Vorn::Fill, Vorn::MasterDataCollection;
    auto now = base::Clock::UtcNow();
    auto day = base::TimeSpan::FromDays(1);
    Fill(MasterDataCollection::seasonMaster, {{.id = 3,
                                               .stageGroupId = 1,
                                               .seasonRewardGroupId = 1,
                                               .contributionRewardGroupId = 1,
                                               .startAt = now - day,
                                               .endAt = now + day}});
    Fill(MasterDataCollection::contributionRewardMaster, {{.id = 1, .groupId = 1, .contributionStart = 100},
                                                          {.id = 2, .groupId = 1, .contributionStart = 101}});
    Fill(MasterDataCollection::stageMaster, {{.id = 1,
                                              .groupId = 1,
                                              .order = 1,
                                              .durability = 20,
                                              .bossChallengeLimit = 3,
                                              .penaltyRate = 50,
                                              .bossEnemyId = 9,
                                              .bossBattleGroupId = 2,
                                              .normalBattleGroupId = 1}});
    Fill(MasterDataCollection::battleGroupMaster,
         {{.id = 1, .groupId = 1, .battle1Id = FirstBattle, .battle2Id = EndlessBattle},
          {.id = 2, .groupId = 2, .battle1Id = BossBattle, .battle2Id = HardBossBattle}});
    Fill(MasterDataCollection::battleMaster,
         {{.id = FirstBattle,
           .operationId = 1,
           .progress = 20,
           .stamina = 4,
           .baseContribution = 100,
           .difficultyLevel = 1,
           .winRewardGroupId = 5,
           .winRewardCount = 2,
           .winExp = 80,
           .scoreBorderS = 900,
           .scoreBorderA = 100},
          {.id = EndlessBattle, .operationId = 3, .stamina = 4},
          {.id = BossBattle, .operationId = 2},
          {.id = HardBossBattle, .operationId = 2, .difficultyLevel = 10},
          {.id = Lesson, .operationId = 1, .winRewardGroupId = 5, .winRewardCount = 1}});
    Fill(MasterDataCollection::battleRewardMaster,
         {{.id = 1, .groupId = 5, .weight = 1, .contentType = "Gold", .contentQuantity = 7}});
    Fill(MasterDataCollection::userExpTableMaster,
         {{.id = 1, .rank = 1, .expMax = 69}, {.id = 2, .rank = 2, .expMin = 70, .expMax = 169}});
  }
};

// A server with all four hubs.
struct BattleServer : WorldServer, Battlefield {
  server::Relations& relations = world.Get<server::Relations>();
  server::Chat& chat = world.Get<server::Chat>();
  server::Seasons& seasons = world.Get<server::Seasons>();
  server::Raids& raids = world.Get<server::Raids>();
  server::RaidWatch& watch = world.Get<server::RaidWatch>();
  std::optional<server::BattleRooms> rooms;

  BattleServer() {
    OpenRooms();
    RegisterRelations(services, relations);
    RegisterChat(hubs, chat);
    RegisterBattles(hubs, *rooms);
    RegisterRaids(hubs, watch, raids, circles);
    RegisterSeasons(world);
    services.On(VORN::ICheckinService::CheckinAsync,
                [this](auto& caller) { return world.Get<server::Checkins>().CheckIn(caller.userId); });
    RegisterBadges(world);
  }
  // The rooms go after the last connection.
  ~BattleServer() { listener.reset(); }

  // As at a start of the server: none are left of those before.
  void OpenRooms() { rooms.emplace(world); }
  void MakeTutee(int64_t userId) {
    players.Change(userId, [](server::Player& player) { player.Info->UserKind = VORN::UserKind::Tutee; });
  }
};
