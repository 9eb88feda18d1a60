/*
 * Checks that a battle runs alike for everybody who plays it: it advances only inside the window
 * the hub grants, applies relayed commands in the tick their stamp names, and arrives at the same
 * ids and state hash. Frame drives the battle by a clock, as a screen would, while Run and RunTo
 * play exact ticks; Relay takes the hub's part. A tick is a fifteenth of a second, and a command
 * stamped at s seconds is due in tick s * 15, rounded up, plus 3.
 */
#include "core/Battle/Lockstep/StateHash.h"
#include "tests/core/Battle/BattleFixture.h"

namespace Battle {
namespace {

using testing::ElementsAre;

class LockstepTest : public BattleTest {
protected:
  // How many ticks a frame runs whose clock shows that.
  int64_t Frame(int64_t clock) {
    // Update may clamp this clock, so callers read BattleTimer afterwards to see what was kept.
    battle->BattleTimer.TickCount = clock;
    int64_t before = battle->ProcessedTickCount;
    battle->Update();
    return battle->ProcessedTickCount - before;
  }
  // As the hub sends it, that long after the start.
  void Relay(VORN::Ref<VORN::BattleCommandBase> command, int64_t user, int32_t number, double seconds) {
    command->UserId = user;
    command->SequenceNo = number;
    // The stamp alone settles the tick, not the moment of arrival: 2.0 seconds give 30 + 3 = 33.
    command->Time = base::DateTime(base::TimeSpan::FromSeconds(seconds).ticks);
    CommandRelay::ReceiveBattleCommand(BattleData::Writable(), command);
  }
  // Half of the attack as damage to whoever is near.
  void GiveSkills() {
    for (auto& card : world.cards) card.activeSkillId = 1;
    world.skills = {{.id = 1,
                     .needGaugeAmount = 1000,
                     .rangeDataId1 = 5,
                     .minValue1 = 0,
                     .skillEffectId1 = 1,
                     .skillEffectId2 = -1,
                     .skillEffectId3 = -1,
                     .needRecastTime = 60,
                     .maxLevel = 1}};
  }
  // Processed ticks also count while a halt holds the wave, so the target is a battle tick and not
  // one of CurrentWave->tickCount.
  void RunTo(int64_t tick) { Run(int(tick - battle->ProcessedTickCount)); }
};

TEST_F(LockstepTest, ABacklogIsWorkedOffByHalves) {
  ASSERT_TRUE(Begin());
  battle->AllowTickCount = 100;
  // Half of what is due runs in one frame, rounded up: 5 due give 3, and 1 due still gives 1, or
  // the last tick would never be played.
  for (auto [due, steps] : std::vector<std::pair<int, int>>{{1, 1}, {2, 1}, {3, 2}, {5, 3}, {6, 3}, {0, 0}}) {
    battle->ProcessedTickCount = 100 - due;
    EXPECT_EQ(Frame(100), steps) << due;
  }
}

TEST_F(LockstepTest, TheClockStaysInTheWindowOfTheHub) {
  ASSERT_TRUE(Begin());
  battle->AllowTickCount = 50;
  // With 50 allowed, the clock is held between 44 and 50, and the hub is asked once 3 ticks or
  // fewer are left: 46 asks nothing, 47 does.
  for (auto [clock, held, asks] :
       std::vector<std::tuple<int, int, int>>{{100, 50, 1}, {40, 44, 0}, {46, 46, 0}, {47, 47, 1}}) {
    harmonized = 0;
    battle->ProcessedTickCount = 50;
    Frame(clock);
    EXPECT_EQ(battle->BattleTimer.TickCount, held);
    EXPECT_EQ(harmonized, asks) << clock;
  }
  // Before the first answer nothing runs, and every frame asks.
  battle->AllowTickCount = battle->ProcessedTickCount = 0;
  harmonized = 0;
  EXPECT_EQ(Frame(3) + Frame(4), 0);
  EXPECT_EQ(harmonized, 2);
  battle->Harmonize(
      {.CurrentTime = base::DateTime(base::TimeSpan::FromSeconds(2.01).ticks), .CommandSequenceNo = 0});
  // 2.01 * 15 is 30.15, rounded up to 31, and 3 more make 34.
  EXPECT_EQ(battle->AllowTickCount, 34);
  // An answer that was overtaken takes nothing back.
  battle->Harmonize(
      {.CurrentTime = base::DateTime(base::TimeSpan::FromSeconds(2.5).ticks), .CommandSequenceNo = 2});
  // 2.2 seconds would allow only 36, less than the 41 that 2.5 seconds have granted (38 + 3).
  battle->Harmonize(
      {.CurrentTime = base::DateTime(base::TimeSpan::FromSeconds(2.2).ticks), .CommandSequenceNo = 1});
  EXPECT_EQ(battle->AllowTickCount, 41);
  EXPECT_EQ(battle->入力管理.CurrentSequenceNo, 2);
}

TEST_F(LockstepTest, AMissingCommandHaltsTheBattle) {
  ASSERT_TRUE(Begin());
  // The answer announces three commands, so numbers 1 to 3 must all be there before a tick may
  // run. Their stamps of 9 seconds lie far beyond tick 15, so only the numbering matters here.
  battle->Harmonize(
      {.CurrentTime = base::DateTime(base::TimeSpan::FromSeconds(1).ticks), .CommandSequenceNo = 3});
  Relay(VORN::CommandRetreat(99), Self, 1, 9);
  Relay(VORN::CommandRetreat(99), Self, 3, 9);
  Relay(VORN::CommandRetreat(99), Self, 3, 9); // again, after a reconnection
  EXPECT_EQ(Frame(15), 0);
  EXPECT_EQ(harmonized, 0);
  // Number 2 closes the gap. That 3 came twice and 4 was never announced must not stall the battle
  // again.
  Relay(VORN::CommandRetreat(99), Self, 2, 9);
  Relay(VORN::CommandRetreat(99), Self, 4, 9);
  EXPECT_GT(Frame(15), 0);
}

TEST_F(LockstepTest, CommandsAreAppliedInTheirTickOnly) {
  ASSERT_TRUE(Begin());
  auto &mine = *battle->MyUnits[0], &other = *battle->Units[0];
  battle->ProcessedTickCount = 30;
  Relay(VORN::CommandSummonUnit(mine.Id, 2, 0, 9), Self, 1, 2.0); // tick 33, with a score that no zone gives
  Relay(VORN::CommandSummonUnit(other.Id, 2, 0, 1), Other, 2, 2.0); // too late on that zone
  // 1.5 * 15 is 22.5, so this belongs to tick 26, already past at 30.
  Relay(VORN::CommandSummonUnit(other.Id, 3, 0, 1), Other, 3, 1.5); // too late altogether
  Relay(VORN::CommandSummonUnit(other.Id, 3, 0, 1), Self, 4, 2.0);  // not his
  Run(2);
  EXPECT_TRUE(mine.IsDead());
  Run(1);
  EXPECT_FALSE(mine.IsDead());
  // The score arrives as a bare number, so an unknown 9 has to end as None.
  EXPECT_EQ(mine.ScoreType, Zone::ScoreType::None);
  Run(10);
  EXPECT_TRUE(other.IsDead());
  // Three commands share tick 33 and count as processed, though two of them were refused; the late
  // one does not count.
  EXPECT_EQ(battle->入力管理.処理済み.size(), 3u);
  EXPECT_EQ(battle->ResultData[Self].PlacementCount, 1);
}

TEST_F(LockstepTest, OwnInputsOnlyGoToTheHub) {
  ASSERT_TRUE(Begin());
  auto& unit = *battle->MyUnits[0];
  // A confirmed input changes nothing locally. It is shared, and the unit would appear only once
  // the hub relays the command back.
  battle->入力管理.入力確定.push_back(召喚操作(unit.Id, 2, 0, Zone::ScoreType::Cool));
  Run(10);
  EXPECT_TRUE(unit.IsDead());
  ASSERT_EQ(shared.size(), 1u);
  auto command = CommandRelay::ToCommand(shared[0], Self, false);
  auto* summon = command.As<VORN::CommandSummonUnit>();
  ASSERT_TRUE(summon);
  EXPECT_EQ(summon->UserId, Self);
  EXPECT_EQ(summon->ScoreType, 2);
  EXPECT_EQ(CommandRelay::LogLine(*summon),
            "CommandSummonUnit[7]:UnitId[" + std::to_string(unit.Id) + "], Pos[2, 0]");
  // A move has no command for the hub, so the conversion yields null and callers must check for
  // it.
  EXPECT_FALSE(CommandRelay::ToCommand(移動操作(1, 2, 3), Self, false));
  // Scripted members speak for themselves, but only in the tutorial.
  入力 scripted = 連携参加(1, -1, -1);
  EXPECT_EQ(CommandRelay::ToCommand(scripted, Self, true)->UserId, -1);
  EXPECT_EQ(CommandRelay::ToCommand(scripted, Self, false)->UserId, Self);
}

TEST_F(LockstepTest, MessagesWithoutABattleAreDropped) {
  // There is no result to compare: the test holds if none of these calls reaches for the missing
  // battle.
  BattleData::Delete();
  CommandRelay::OnBattleStart(nullptr, base::DateTime(5), {});
  Relay(VORN::CommandRetreat(1), Self, 1, 0);
  CommandRelay::ReceiveBattleCommand(nullptr, VORN::CommandRetreat(1));
}

TEST_F(LockstepTest, PiecesAreNumberedAlike) {
  world.cards.push_back(TestWorld::Card(3));
  world.cards[0].summonCost = 40;
  // Members join out of order on purpose. Ids must follow the member number, or a command's UnitId
  // would mean different pieces to different players.
  AddMember(7, {1, 2, 3});
  AddMember(3, {1});
  start.RoomMembers[7]->FavoriteCaracterCardId = 1;
  ASSERT_TRUE(Begin());
  // One enemy, then member 3, then 7; the favourite comes first though it costs most.
  EXPECT_EQ(battle->Units[0]->Id, 1);
  EXPECT_EQ(battle->Units[0]->MemberId, 3);
  std::vector<int32_t> mine;
  for (auto* unit : battle->MyUnits) mine.push_back(unit->Id);
  EXPECT_THAT(mine, ElementsAre(2, 3, 4));
  EXPECT_EQ(CommandRelay::GetMemberNo(start.RoomMembers, 7), 1);
  EXPECT_EQ(CommandRelay::GetMemberNo(start.RoomMembers, 5), -1);

  // Begin may not draw from the battle's generator, or the first numbers would differ.
  BattleRandom expected(0x00620061);
  EXPECT_EQ(battle->BattleRandom.Next(), expected.Next());
}

TEST_F(LockstepTest, AChainSkillHaltsTheBattleAndGoesOffAtOnce) {
  GiveSkills();
  ASSERT_TRUE(Begin());
  auto& mine = Summon(2);
  auto& other = *battle->Units[0];
  battle->SummonUnit(Other, other.Id, {1, 0}, Zone::ScoreType::None);
  auto& enemy = Place(3);
  enemy.Hp = enemy.MaxHp = 10000;
  // Without attack ranges no ordinary blow can blur the damage of the skills.
  mine.AttackRange.reset(), other.AttackRange.reset();
  battle->SkillGaugeValue[Self] = battle->SkillGaugeValue[Other] = 1000;
  RunTo(96);
  Relay(VORN::CommandUseUnitSkill(mine.Id), Self, 1, 97 / 15.0);    // tick 100
  Relay(VORN::CommandUseUnitSkill(other.Id), Other, 2, 197 / 15.0); // tick 200
  // The first skill is reserved in tick 100 and the second joins in tick 200. The wave stands at
  // 99 through ticks 100 to 324; tick 325 sets both skills off and plays wave tick 100.
  RunTo(324);
  EXPECT_EQ(enemy.Hp, 10000);
  EXPECT_EQ(battle->CurrentWave->tickCount, 99);
  EXPECT_EQ(updates->使用スキル[0].対象者Id, enemy.Id);
  EXPECT_TRUE(mine.ActiveSkill->IsReservation);
  RunTo(325);
  // Each skill does half of the attack, 50, and the second place in the chain multiplies that by
  // 1.5.
  EXPECT_EQ(enemy.Hp, 10000 - 50 - 75);
  EXPECT_EQ(battle->CurrentWave->tickCount, 100);
  EXPECT_EQ(updates->コンボ->合計ダメージ, 125);
  EXPECT_THAT(updates->コンボ->コンボ参加者, ElementsAre(mine.Id, other.Id));
  EXPECT_EQ(battle->SkillGaugeValue[Self], 0);
  // What is stamped into the halt at the end is lost.
  Relay(VORN::CommandRetreat(mine.Id), Self, 3, 337 / 15.0);
  // The retreat is due in tick 340 (337 + 3), inside the second halt of ticks 326 to 348.
  RunTo(348);
  EXPECT_EQ(battle->CurrentWave->tickCount, 100);
  RunTo(349);
  EXPECT_EQ(battle->CurrentWave->tickCount, 101);
  EXPECT_FALSE(mine.IsRetire);
}

TEST_F(LockstepTest, ASpellInAChainStrengthensTheSkillsAfterIt) {
  GiveSkills();
  ASSERT_TRUE(Begin());
  auto& unit = Summon(2);
  auto& enemy = Place(3);
  enemy.Hp = enemy.MaxHp = 10000;
  auto& chain = battle->SkillCombo;
  // The spell does no damage here but takes the first place, so the skill counts as second: 50 *
  // 1.5 = 75. It does not count as the unit's own part, which leaves the unit free to add its
  // skill.
  chain.AddInfo(MagicInfo(0, unit.Id, {2, 0}));
  EXPECT_FALSE(chain.CotainUnitId(unit.Id));
  chain.AddInfo(SkillInfo(0, unit));
  EXPECT_TRUE(chain.CotainUnitId(unit.Id));
  auto& log = chain.Execute();
  EXPECT_EQ(log.TotalDamage(), 75);
  EXPECT_THAT(log.参加者Ids(), ElementsAre(unit.Id));
  EXPECT_EQ(enemy.Hp, 10000 - 75);
  // 60 seconds of recast are 900 ticks.
  EXPECT_EQ(unit.ActiveSkill->RecastTimeCount, 900);
}

TEST_F(LockstepTest, SkillsThatCantBeAskedForAreIgnored) {
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  // No skills were given out in this test, so the command, due in tick 3, finds nothing to
  // reserve.
  Relay(VORN::CommandUseUnitSkill(unit.Id), Self, 1, 0);
  RunTo(3);
  EXPECT_FALSE(battle->SkillCombo.HasStock());
}

TEST_F(LockstepTest, AFirstSummonHaltsEverybodyAfterTheSameTick) {
  ASSERT_TRUE(Begin());
  battle->AllowTickCount = 1000;
  Relay(VORN::CommandSummonUnit(battle->MyUnits[0]->Id, 2, 0, 1), Self, 1, 0); // tick 3
  battle->ProcessedTickCount = 0;
  // Whatever is due, nothing runs on until the scene has begun the halt.
  for (int frame = 0; frame < 20; ++frame) Frame(1000);
  // The scene starts at each screen's own time, so the battle waits at tick 3; otherwise the halt
  // would begin after a different tick for each player.
  EXPECT_EQ(battle->ProcessedTickCount, 3);
  battle->FirstSummon.Start();
  updates->初召喚される方.pop_front();
  int32_t played = battle->CurrentWave->tickCount;
  while (battle->ProcessedTickCount < 49) battle->TickStep();
  // The halt covers the 46 ticks from 4 to 49, and tick 50 plays the wave again.
  EXPECT_EQ(battle->CurrentWave->tickCount, played);
  battle->TickStep();
  EXPECT_EQ(battle->CurrentWave->tickCount, played + 1);
}

TEST_F(LockstepTest, ADifferenceNamesItsCause) {
  ASSERT_TRUE(Begin());
  auto& enemy = Place(3);
  // Hash and state are both taken before the changes, as the later comparisons are made against
  // them.
  auto hash = StateHash(*battle);
  auto state = StateOf(*battle);
  battle->BattleScore = 5; // the screen's
  EXPECT_EQ(StateHash(*battle), hash);
  enemy.Hp -= 1;
  EXPECT_NE(StateHash(*battle), hash);
  EXPECT_EQ(FirstDifference(state, StateOf(*battle)),
            "piece " + std::to_string(enemy.Id) + " Hp: 100 beside 99");
}

}
}
