/*
 * Plays the rules of a whole battle: who may summon, retreat, swap or use cards, what that costs
 * and returns, how enemies are blocked or arrive, and how waves, bosses and time decide the
 * outcome. Most tests bring about a situation by writing fields such as Hp directly and then run
 * the one tick in which the battle draws the consequence. What the screen is told is read from
 * updates. The tutorial tests also play the hub, because the script only asks for its members'
 * actions and waits until the commands come back.
 */
#include "tests/core/Battle/BattleFixture.h"

namespace Battle {
namespace {

using testing::ElementsAre;
using Condition = BattleData::BattleCondition;

TEST_F(BattleTest, SummoningHasItsConditions) {
  ASSERT_TRUE(Begin());
  auto &unit = *battle->MyUnits[0], &other = *battle->Units[0];
  // This unit stands on (1, 0) to make that zone the occupied one of the cases.
  battle->SummonUnit(Other, other.Id, {1, 0}, Zone::ScoreType::None);
  struct Case {
    const char* what;
    int64_t sender;
    int32_t id;
    Coord zone;
  };
  for (auto& [what, sender, id, zone] :
       {Case{"a stranger", 99, unit.Id, {2, 0}}, Case{"no unit", Self, 99, {2, 0}},
        Case{"off the field", Self, unit.Id, {9, 0}}, Case{"an occupied zone", Self, unit.Id, {1, 0}},
        Case{"no summon zone", Self, unit.Id, {4, 0}}, Case{"a roof", Self, unit.Id, {2, 1}}}) {
    battle->SummonUnit(sender, id, zone, Zone::ScoreType::None);
    EXPECT_TRUE(unit.IsDead()) << what;
  }
  // A refused summon costs nothing.
  EXPECT_EQ(battle->SummonResourcesCount[Self], 100);
  battle->SummonResourcesCount[Self] = 29;
  Summon();
  EXPECT_TRUE(unit.IsDead());
  // Exactly the cost is enough for a unit and leaves 0, unlike the tactics cards, which need more
  // than theirs.
  battle->SummonResourcesCount[Self] = 30;
  Summon();
  EXPECT_FALSE(unit.IsDead());
  EXPECT_EQ(battle->SummonResourcesCount[Self], 0);
  EXPECT_THAT(updates->蘇った方, ElementsAre(other.Id, unit.Id));
}

TEST_F(BattleTest, FirstSummonsArePresentedTenSecondsApart) {
  ASSERT_TRUE(Begin());
  auto &unit = *battle->MyUnits[0], &other = *battle->Units[0];
  battle->SummonUnit(Self, unit.Id, {2, 0}, Zone::ScoreType::None);
  EXPECT_THAT(updates->初召喚される方, ElementsAre(unit.Id));
  // Twice 75 ticks are the ten seconds. The second unit enters halfway and is not presented.
  Run(75);
  battle->SummonUnit(Other, other.Id, {1, 0}, Zone::ScoreType::None);
  EXPECT_TRUE(updates->初召喚される方.empty());
  battle->RetreatUnit(Other, other.Id);
  // Skips the rest after a retreat, which would otherwise refuse the second summon.
  other.RespawnElapsedTick = 999;
  Run(75);
  // This unit has been on the field before, but its presentation was passed over and is made up
  // for now.
  battle->SummonUnit(Other, other.Id, {1, 0}, Zone::ScoreType::None);
  EXPECT_THAT(updates->初召喚される方, ElementsAre(other.Id));
}

TEST_F(BattleTest, ARetreatIsPaidOnce) {
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  battle->SummonResourcesCount[Self] = 190;
  battle->RetreatUnit(Self, unit.Id);
  // Half of the cost, 15, would give 205; the store ends at 200.
  EXPECT_EQ(battle->SummonResourcesCount[Self], 200);
  battle->SummonResourcesCount[Self] = 0;
  // The unit has left already, so a repeated request neither pays nor reports a second retreat.
  battle->RetreatUnit(Self, unit.Id);
  EXPECT_EQ(battle->SummonResourcesCount[Self], 0);
  EXPECT_THAT(updates->撤退した方, ElementsAre(unit.Id));
  auto& fallen = *battle->Units[0];
  battle->SummonUnit(Other, fallen.Id, {1, 0}, Zone::ScoreType::None);
  // Fallen, but no tick has cleared it away yet. A retreat in this gap may not pay, and the
  // negative hit points may not turn into a negative rest.
  fallen.Hp = -500;
  int32_t before = battle->SummonResourcesCount[Other];
  battle->RetreatUnit(Other, fallen.Id);
  EXPECT_EQ(battle->SummonResourcesCount[Other], before);
  EXPECT_EQ(fallen.RespawnElapsedTick, 0);
  Run(1);
  EXPECT_TRUE(battle->IsPinch());
  EXPECT_TRUE(battle->CombatZone->GetZone({2, 0})->Pieces.empty());
  // The alarm over a fallen unit goes out by itself within these 15 ticks.
  Run(15);
  EXPECT_FALSE(battle->IsPinch());
}

TEST_F(BattleTest, AUnitBlowsUpOnce) {
  world.cards[0].destructSkillId = 1;
  world.skills = {{.id = 1,
                   .rangeDataId1 = 5,
                   .minValue1 = 30,
                   .skillEffectId1 = 2,
                   .skillEffectId2 = -1,
                   .skillEffectId3 = -1,
                   .maxLevel = 1}};
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  auto& enemy = Place(3);
  battle->HaraKiriUnit(Self, unit.Id);
  // The first call leaves the unit dead, so this one must not fire the skill again: 100 - 30 = 70,
  // not 40.
  battle->HaraKiriUnit(Self, unit.Id);
  EXPECT_EQ(enemy.Hp, 70);
  EXPECT_EQ(updates->発動スキル.size(), 1u);
  EXPECT_THAT(updates->自爆した方, ElementsAre(unit.Id));
  auto& plain = *battle->Units[0];
  battle->SummonUnit(Other, plain.Id, {1, 0}, Zone::ScoreType::None);
  // A unit whose card has no destruct skill is not sacrificed for nothing.
  battle->HaraKiriUnit(Other, plain.Id);
  EXPECT_FALSE(plain.IsDead());
}

TEST_F(BattleTest, UnitsSwapPlaces) {
  ASSERT_TRUE(Begin());
  auto &unit = Summon(2), &other = *battle->Units[0];
  battle->SummonUnit(Other, other.Id, {1, 0}, Zone::ScoreType::None);
  // Moving onto an occupied zone sends both units off, each to the other's place. Only the
  // destinations change at once; the walking is left to the ticks.
  battle->MoveUnit(unit.Id, {1, 0});
  EXPECT_EQ(unit.DestinationZoneCoord, Coord(1, 0));
  EXPECT_EQ(other.DestinationZoneCoord, Coord(2, 0));
}

TEST_F(BattleTest, TacticsCardsNeedMoreThanTheirCost) {
  ASSERT_TRUE(Begin());
  auto* card = battle->PieceRegister(
      std::make_unique<TacticalPiece>(TacticsCardObzekt::Obzekt{.maxHp = 10, .summonCost = 100}));
  battle->TacticalPieces.push_back(card);
  // 100 resources against a cost of 100 are refused.
  battle->UseTactialCard(Self, card->Id, {4, 0});
  EXPECT_TRUE(card->IsDead());
  battle->SummonResourcesCount[Self] = 101;
  battle->UseTactialCard(Self, card->Id, {2, 0}); // where units are summoned
  EXPECT_TRUE(card->IsDead());
  battle->UseTactialCard(Self, card->Id, {4, 0});
  EXPECT_FALSE(card->IsDead());
  EXPECT_EQ(battle->SummonResourcesCount[Self], 1);
}

TEST_F(BattleTest, ResourcesRecoverEveryInterval) {
  ASSERT_TRUE(Begin());
  std::vector<int> when;
  for (int tick = 1; tick <= 95; ++tick) {
    int32_t before = battle->SummonResourcesCount[Self];
    Run(1);
    if (battle->SummonResourcesCount[Self] > before) when.push_back(tick);
  }
  // A full interval of 30 ticks passes first, and the gain shows in the tick after it.
  EXPECT_THAT(when, ElementsAre(31, 61, 91));
  battle->SummonResourcesCount[Self] = 200;
  updates->使い終わった();
  // At the limit of 200 nothing is gained, so the screen may not be told of a recovery.
  battle->RecoverySummonResource(Self, 10);
  EXPECT_FALSE(updates->召喚リソースが回復した);
}

TEST_F(BattleTest, BlockedEnemiesHaltAndStrike) {
  world.waves[0].waitTime1 = 1;
  ASSERT_TRUE(Begin());
  auto& enemy = *battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy;
  // Enough hit points to outlast the unit's blows for 120 ticks, so the block is not ended by a
  // death.
  enemy.Hp = enemy.MaxHp = 10000;
  auto& unit = Summon(2);
  Run(120);
  EXPECT_TRUE(enemy.IsBlocked);
  EXPECT_EQ(enemy.CurrentZoneCoord, Coord(2, 0));
  EXPECT_LT(unit.Hp, 1000);
  battle->RetreatUnit(Self, unit.Id);
  // The block is lifted by the retreat itself, without a tick in between, or the enemy would stand
  // before nobody.
  EXPECT_FALSE(enemy.IsBlocked);
  Run(60);
  EXPECT_EQ(battle->ReachedEdgeCount, 1);
}

TEST_F(BattleTest, TheDeadNeitherWalkNorArrive) {
  ASSERT_TRUE(Begin());
  // Zone 0 is the edge, where a living enemy would cost a life in this tick.
  auto& enemy = Place(0);
  enemy.Hp = 0;
  Run(1);
  EXPECT_EQ(battle->LifeCount(), 5);
  EXPECT_TRUE(enemy.IsRetire);
}

TEST_F(BattleTest, ArrivalsTakeLife) {
  world.operations[0].waveGroup2 = 2;
  ASSERT_TRUE(Begin());
  Place(0);
  Run(1);
  EXPECT_EQ(battle->LifeCount(), 4);
  // An arrival takes a life but is not a kill.
  EXPECT_EQ(battle->KillEnemyCoaunt, 0);
  EXPECT_FALSE(battle->IsPinchVoice());
  Place(0);
  Run(1);
  EXPECT_TRUE(battle->IsPinchVoice());
  Place(0), Place(0), Place(0);
  Run(1);
  EXPECT_EQ(battle->Condition, Condition::Lose);
  // Decided is decided, even when the last enemy dies now.
  battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy->Hp = 0;
  int32_t played = battle->CurrentWave->tickCount;
  // Once the battle is decided, ticks no longer play the wave, so the death cannot turn the
  // result.
  Run(5);
  EXPECT_EQ(battle->Condition, Condition::Lose);
  EXPECT_EQ(battle->CurrentWave->tickCount, played);
}

TEST_F(BattleTest, ABossThatGetsThroughWins) {
  world.enemies[0].isBoss = true;
  world.waves[0].waitTime1 = 1;
  ASSERT_TRUE(Begin());
  // 0 leaves the boss with the hit points of its row, while a larger value than 32 bits hold is
  // cut to the largest that fits.
  BattleData::BossSetup(0);
  EXPECT_EQ(battle->BossHp(), 100);
  BattleData::BossSetup(int64_t(1) << 40);
  EXPECT_EQ(battle->BossHp(), 2147483647);
  Run(100);
  EXPECT_EQ(battle->Condition, Condition::Lose);
  // A single boss takes all lives at once, where an ordinary enemy takes one.
  EXPECT_LT(battle->LifeCount(), 1);
  auto summary = battle->Summary();
  EXPECT_FALSE(summary.IsWin);
  EXPECT_EQ(summary.BossHp, 2147483647) << "it got through unhurt";
  EXPECT_EQ(battle->BossHp(), summary.BossHp) << "the gauge shows the same";
  EXPECT_EQ(summary.UserData.size(), 2u);
  EXPECT_TRUE(summary.Hash.IsNull());
}

TEST_F(BattleTest, ABossThatFallsAsTheTimeRunsOutIsNotBeaten) {
  world.enemies[0].isBoss = true;
  world.waves[0].timeLimit = 2;
  ASSERT_TRUE(Begin());
  Run(29);
  battle->CurrentWave->bossEnemy->Hp = 0;
  // This is tick 30, the end of the two seconds. The boss is dead in it too, so the test settles
  // which of the two counts.
  Run(1);
  EXPECT_EQ(battle->Condition, Condition::Lose);
  EXPECT_EQ(battle->Summary().BossHp, 1) << "0 tells that no boss was seen";
}

TEST_F(BattleTest, TimeRunsOut) {
  world.waves[0].timeLimit = 2;
  ASSERT_TRUE(Begin());
  Run(29);
  EXPECT_EQ(battle->Condition, Condition::Militancy);
  Run(1);
  EXPECT_EQ(battle->Condition, Condition::Lose);
}

TEST_F(BattleTest, WavesFollowEachOther) {
  world.operations[0].waveGroup2 = 2;
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  battle->SummonResourcesCount[Self] = 20;
  battle->SummonResourcesCount[Other] = 45;
  // Hp is set without an attacker; the next tick finds the squad dead and changes the wave at
  // once.
  battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy->Hp = 0;
  Run(1);
  EXPECT_EQ(battle->CurrentWaveIndex(), 1);
  EXPECT_TRUE(updates->マップ再生成);
  EXPECT_TRUE(battle->ActivePiece.empty());
  EXPECT_EQ(battle->TotalEnemyCount, 2);
  EXPECT_FALSE(battle->IsPinch());
  // 85 percent of the unit come back, then half of all is kept.
  EXPECT_EQ(battle->SummonResourcesCount[Self], 22);
  EXPECT_EQ(battle->SummonResourcesCount[Other], 22);
  EXPECT_TRUE(unit.IsDead());
  // Unlike after a retreat, units need no rest when a new wave begins, and the screen hears of no
  // retreat.
  EXPECT_TRUE(unit.IsCanRespawn());
  EXPECT_TRUE(updates->撤退した方.empty());
  battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy->Hp = 0;
  Run(1);
  EXPECT_EQ(battle->Condition, Condition::Win);
}

TEST_F(BattleTest, AnUnreadableEnemyOfALaterWaveCountsAsDead) {
  world.operations[0].waveGroup2 = 2;
  world.waves[1].enemySquadId1 = 2;
  // There is no enemy row 9, so the first place of this squad cannot be filled; the second is an
  // ordinary enemy.
  world.squads.push_back(
      {.id = 2, .trackId = 1, .enemyId1 = 9, .enemyWait1 = 100, .enemyId2 = 1, .enemyWait2 = 100});
  world.waves[1].waitTime1 = 3;
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy->Hp = 0;
  Run(1);
  // Such a wave is fought on the field of the one before.
  EXPECT_TRUE(battle->CurrentWave->IsReadFailed);
  Summon();
  EXPECT_FALSE(unit.IsDead());
  // The missing enemy counts as dead from the start, or the wave could never be won.
  EXPECT_EQ(battle->CurrentWaveDeadCount(), 1);
  Run(60);
  EXPECT_TRUE(updates->もうすぐ入場.empty());
  // Only the readable enemy enters, and no announcement is left over for the other.
  EXPECT_EQ(updates->入場された方.size(), 1u);
}

TEST_F(BattleTest, AFixedBossHoldsItsGround) {
  world.enemies.push_back(
      {.id = 2, .isBoss = true, .maxHp = 200, .atk = 20, .attackCoolTick = 2000, .attackRangeDataId = 3});
  world.waves[0].fixedBossId = 1;
  world.bosses = {
      {.id = 1, .enemyId = 2, .zoneData = "N,A,A,N,N/N,N,N,N,N", .positionX = 1500, .positionY = 500}};
  ASSERT_TRUE(Begin());
  auto& boss = *battle->FixedBoss->BossEnemy;
  auto& unit = Summon(2);
  unit.AttackRange = RangeData::Read(5);
  // It cools down twice a tick: 30 ticks pass in 15.
  Run(15);
  EXPECT_EQ(unit.Hp, 1000);
  EXPECT_EQ(boss.Hp, 150);
  // The cooldown of 2000 ms is 30 ticks, so the boss strikes in the 16th tick, for its attack of
  // 20.
  Run(1);
  EXPECT_EQ(unit.Hp, 980);
  // Fallen, it neither strikes nor takes blows that are meant for others.
  boss.Hp = 0;
  Run(1);
  int32_t hp = unit.Hp;
  auto& enemy = Place(2);
  // With a single target to pick, a fallen boss that still counted would keep the unit from
  // striking the enemy.
  unit.AttackRange->PickCount = 1;
  // A blocked enemy strikes back, so blocking is switched off: a loss of hit points could then
  // only come from the boss.
  unit.BlockRange.reset();
  unit.Unblock();
  Run(40);
  EXPECT_EQ(unit.Hp, hp);
  EXPECT_LT(enemy.Hp, 100);
}

TEST_F(BattleTest, ADefeatScoresByTheFinishersZoneAndTheShownCombo) {
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  auto& enemy = Place(3);
  battle->DestroyComboCount = 8;
  unit.ScoreType = Zone::ScoreType::Cool;
  battle->CreditDefeat(enemy);
  EXPECT_EQ(battle->BattleScore, 0) << "nobody has finished it";
  // The blow records the unit as the finisher, which CreditDefeat needs to find both the player
  // and the zone score.
  enemy.HpDamaged(enemy.Hp, &unit, false, false, false);
  battle->CreditDefeat(enemy);
  EXPECT_EQ(battle->BattleScore, 21);
  unit.ScoreType = Zone::ScoreType::None;
  battle->CreditDefeat(enemy);
  // Neither a unit without a zone score nor a boss adds points, so 21 stays.
  enemy.IsBoss = true, unit.ScoreType = Zone::ScoreType::Cool;
  battle->CreditDefeat(enemy);
  EXPECT_EQ(battle->BattleScore, 21);
  EXPECT_EQ(battle->ResultData[Self].DestroyCount, 1);
  EXPECT_EQ(battle->ResultData[Self].Score, 21);
  // All four calls raise the combo from 8, even the one without a finisher, so the scoring defeat
  // was the tenth.
  EXPECT_EQ(battle->DestroyComboCount, 12);
}

class TutorialTest : public BattleTest {
protected:
  void BeginTutorial(std::vector<int64_t> members) {
    world.operations[0].MaxLife = 99;
    start.IsTuto = true;
    for (int64_t member : members) AddMember(member, {1});
    ASSERT_TRUE(Begin());
  }
  // The hub sends what the scripted members asked for.
  void Answer() {
    // The list is emptied in the same step, so no request is answered twice.
    for (auto& input : std::exchange(shared, {})) {
      auto command = CommandRelay::ToCommand(input, Self, true);
      // Numbers run on without gaps across calls, since a missing one would halt the battle.
      command->SequenceNo = ++number;
      command->Time =
          base::DateTime(base::TimeSpan::FromSeconds(double(battle->ProcessedTickCount) / 15).ticks);
      CommandRelay::ReceiveBattleCommand(battle, command);
    }
  }
  TutorialBattleState State() const { return battle->TutorialBattleData.CurrentState(); }
  int32_t number = 0;
};

TEST_F(TutorialTest, TheScriptGoesItsWay) {
  using enum TutorialBattleState;
  BeginTutorial({Self, -1, -2});
  auto& script = battle->TutorialBattleData;
  EXPECT_TRUE(script.IsNotInput);
  Run(250);
  EXPECT_EQ(State(), Start);
  Run(1);
  EXPECT_EQ(State(), SummonFront);
  EXPECT_EQ(battle->MySummonResourcesCount(), 99999);
  int32_t played = battle->CurrentWave->tickCount;
  Run(100);
  // While the script waits for the player, ticks pass but the wave stands still.
  EXPECT_EQ(battle->CurrentWave->tickCount, played);
  battle->SummonUnit(Self, battle->MyUnits[0]->Id, {3, 0}, Zone::ScoreType::None);
  EXPECT_EQ(State(), SummonFrontWait);
  battle->FirstSummon.Start();
  // The presentation of a first summon halts the wave for 46 ticks, and the script goes on after
  // it.
  Run(46);
  EXPECT_EQ(State(), SummonRearguard);

  script.NextState(SummonNPC1);
  EXPECT_THAT(stamps, ElementsAre(1104000106));
  // The zone of the script is not on this field: the first free one will do. The first call gets lost.
  Run(44);
  // Drops the first request unanswered. The script has to ask again within the next two ticks, or
  // it would stay in this state for good.
  shared.clear();
  Run(2);
  Answer();
  Run(4);
  EXPECT_EQ(State(), SummonNPC2);
  EXPECT_EQ(battle->Units[1]->CurrentZoneCoord, Coord(1, 0));
  Run(13);
  EXPECT_TRUE(shared.empty());
  Run(1);
  Answer();
  Run(4);
  EXPECT_EQ(State(), AttackStartText);

  script.NextState(SkillLinkNPC);
  Run(9);
  EXPECT_TRUE(shared.empty());
  Run(21);
  // One request for each of the two scripted members.
  EXPECT_EQ(shared.size(), 2u);
  EXPECT_EQ(stamps.size(), 4u);
}

TEST_F(TutorialTest, AbsentScriptedMembersArePassedOver) {
  BeginTutorial({Self});
  // Neither -1 nor -2 has joined, so both summoning states are skipped; waiting for their commands
  // would never end.
  battle->TutorialBattleData.NextState(TutorialBattleState::SummonNPC1);
  EXPECT_EQ(State(), TutorialBattleState::AttackStartText);
}

TEST_F(BattleTest, OtherBattlesHaveNoScript) {
  ASSERT_TRUE(Begin());
  Run(300);
  // Even a direct call may not start the script in an ordinary battle, where it would lock the
  // player's input.
  battle->TutorialBattleData.NextState(TutorialBattleState::SummonFront);
  EXPECT_EQ(battle->TutorialBattleData.CurrentState(), TutorialBattleState::None);
  EXPECT_FALSE(battle->TutorialBattleData.IsNotInput);
}

}
}
