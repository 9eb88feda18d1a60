/*
 * These tests let single skills, effects and triggers act in a small battle and read the result
 * from the pieces, the battle's counters and the collected updates. Most begin with BeginWithUnit,
 * which sets the unit that Use needs as both the skill's user and the centre of its range. Time
 * passes only through Run, whose argument counts ticks, while skill rows give seconds; 15 ticks
 * make one second. Tests that need other table rows change them in the world before the battle
 * begins.
 */
#include "tests/core/Battle/BattleFixture.h"

namespace Battle {
namespace {

using testing::ElementsAre;
using enum SkillEffectType;

class SkillTest : public BattleTest {
protected:
  // Lets a skill of one effect go off from the unit's zone.
  void Use(SkillEffectType type, int32_t value, int32_t seconds = 0, int64_t range = 3) {
    // The two -1 slots stay without an effect, so whatever a test sees comes from the one effect
    // given here.
    ActiveSkillObzekt::Obzekt row{.rangeDataId1 = range,
                                  .minValue1 = value,
                                  .aliveTick1 = seconds,
                                  .skillEffectId1 = int64_t(type),
                                  .skillEffectId2 = -1,
                                  .skillEffectId3 = -1,
                                  .maxLevel = 1};
    ActiveSkill skill(row, 1);
    // The skill ends with this call, so its damage is copied out; total therefore holds the last
    // Use alone.
    total = skill.Execution(unit, battle->ZoneUnder(*unit), 1).TotalDamage();
  }
  void BeginWithUnit() {
    ASSERT_TRUE(Begin());
    unit = &Summon();
    updates->使い終わった();
  }

  Unit* unit = nullptr;
  int32_t total = 0;
};

TEST_F(SkillTest, HealsAndPayments) {
  BeginWithUnit();
  unit->Hp = 950;
  // 30 is no plain amount, since 950 + 30 would end at 980. The log names the 50 points that were
  // really missing, whereas the fixed heal below logs its full 300 although only 50 fit.
  Use(HpHeal, 30);
  EXPECT_EQ(unit->Hp, 1000);
  EXPECT_EQ(updates->回復した方.back().回復量, 50);
  unit->Hp = 950;
  Use(HpFixHeal, 300);
  EXPECT_EQ(unit->Hp, 1000);
  EXPECT_EQ(updates->回復した方.back().回復量, 300);
  // With an odd maximum, 50 percent is 500.5; the payment must come out as 500 and not as 501.
  unit->MaxHp = 1001;
  Use(HpConsumption, 50);
  EXPECT_EQ(unit->Hp, 500);
  EXPECT_EQ(total, 500);
  Use(HpFixDamage, 100);
  EXPECT_EQ(unit->Hp, 400);
  EXPECT_EQ(total, 100);
}

TEST_F(SkillTest, GaugesAndResources) {
  BeginWithUnit();
  // Starts 100 short of the top: 4900 + 1000 stops at 5000, while the own gauge takes the whole
  // 1000.
  battle->SkillGaugeValue[Other] = 4900;
  Use(SubSkillGauge, 1000); // adds, whatever its name says
  EXPECT_EQ(battle->SkillGaugeValue[Self], 1000);
  EXPECT_EQ(battle->SkillGaugeValue[Other], 5000);
  // Of the 100 at the start the card took 30, and 100 - 30 + 20 = 90. The other member keeps 100,
  // so a unit's skill pays its own side alone.
  Use(AddSummonCost, 20);
  EXPECT_EQ(battle->SummonResourcesCount[Self], 90);
  EXPECT_EQ(battle->SummonResourcesCount[Other], 100);
  // An enemy's skill reaches everybody.
  auto& enemy = Place(2);
  SkillEffect effect{.Value = 200, .EffectType = AddSummonCost};
  SkillEffectLog log;
  // The list of targets is empty, yet the resources grow: this effect acts on the members'
  // counters, not on pieces.
  effect.Execute(&enemy, {}, false, 1, log);
  // 100 + 200 would be 300; the operation's maxSummonCost holds it at 200.
  EXPECT_EQ(battle->SummonResourcesCount[Other], 200);
  EXPECT_TRUE(updates->召喚リソースが回復した);
}

TEST_F(SkillTest, StatusesLastAndEnd) {
  BeginWithUnit();
  // Ten seconds are 150 ticks. The second status has zero seconds and outlives the first, and both
  // add up to 20 + 5 = 25 until then.
  Use(AtkStatusCoef, 20, 10);
  Use(AtkStatusCoef, 5);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusCoef), 25);
  Run(149);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusCoef), 25);
  Run(1);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusCoef), 5);
  // The end of a raised attack is not announced; that of Burn, a second or 15 ticks later, is.
  EXPECT_TRUE(updates->状態異常を消す方.empty());
  Use(Burn, 0, 1);
  Run(15);
  EXPECT_THAT(updates->状態異常を消す方, ElementsAre(unit->Id));
}

TEST_F(SkillTest, ProtectionsRemoveAndRefuse) {
  BeginWithUnit();
  Use(Burn, 0);
  Use(Poison, 0);
  // The protection takes away the Burn that is already there and leaves the Poison. Such a removal
  // is not announced as an ended status.
  Use(InvalidBurn, 0);
  EXPECT_FALSE(unit->HaveBurn());
  EXPECT_TRUE(unit->HavePoison());
  EXPECT_TRUE(updates->状態異常を消す方.empty());
  Use(Burn, 0);
  EXPECT_FALSE(unit->HaveBurn());
  Use(InvalidAll, 0);
  EXPECT_FALSE(unit->HavePoison());
  // The first Burn and the Poison make two; the refused Burn and the protections add nothing.
  EXPECT_EQ(updates->状態異常を受けた方.size(), 2u);
  // A row that is numbered wrongly leaves no status.
  SkillEffect effect{.Id = 20, .EffectType = Burn};
  SkillEffectLog log;
  // Works without a user as well: the first argument may be null here.
  effect.Execute(nullptr, {&Place(3)}, false, 1, log);
  EXPECT_EQ(log.被害ログ.size(), 1u);
}

TEST_F(SkillTest, PoisonPulsesTenTimes) {
  BeginWithUnit();
  // A twentieth of 999 is 49.95, cut down to 49. Each pulse takes the same 49 although Hp keeps
  // falling, so the amount does not follow what is left.
  unit->Hp = unit->MaxHp = 999;
  Use(Poison, 0, 10);
  std::vector<int> pulses;
  for (int tick = 1; tick <= 160; ++tick) {
    int32_t before = unit->Hp;
    Run(1);
    if (unit->Hp == before) continue;
    EXPECT_EQ(before - unit->Hp, 49);
    pulses.push_back(tick);
  }
  // The last pulse comes at 149 instead of 150, for the status is over after its 150 ticks.
  // Running on to 160 shows that no eleventh follows.
  EXPECT_THAT(pulses, ElementsAre(15, 30, 45, 60, 75, 90, 105, 120, 135, 149));
}

TEST_F(SkillTest, EffectsFindTheirOwnTargets) {
  BeginWithUnit();
  auto &near = Place(2), &far = Place(3);
  near.Hp = far.Hp = 10;
  // Range 2 picks one enemy in a single zone, range 5 up to 99 along the road. The empty second
  // slot does not hide the third, hence two effects.
  ActiveSkillObzekt::Obzekt row{.rangeDataId1 = 2,
                                .minValue1 = 10,
                                .maxValue1 = 100,
                                .skillEffectId1 = int64_t(HpFixDamage),
                                .skillEffectId2 = -1,
                                .rangeDataId3 = 5,
                                .minValue3 = 1,
                                .maxValue3 = 10,
                                .skillEffectId3 = int64_t(HpFixDamage),
                                .needRecastTime = 10,
                                .maxLevel = 10};
  // Level 5 of 10 lies four ninths of the way up: 10 + 90 * 4 / 9 = 50 for the first effect and 1
  // + 9 * 4 / 9 = 5 for the third.
  ActiveSkill skill(row, 5);
  EXPECT_EQ(skill.SkillEffects.size(), 2u);
  auto& log = skill.Execution(unit, battle->ZoneUnder(*unit), 1);
  // 50 on the first, then 5 on both: the dead still stand there.
  EXPECT_EQ(log.TotalDamage(), 60);
  EXPECT_EQ(far.Hp, 5);
  // Ten seconds of rest at 15 ticks each, counted from the moment the skill goes off.
  EXPECT_EQ(skill.RecastTimeCount, 150);
  EXPECT_FALSE(skill.IsActive());
}

TEST_F(SkillTest, Triggers) {
  ASSERT_TRUE(Begin());
  auto& enemy = Place(3);
  auto& flags = battle->Trigger管理;
  // Builds a new trigger for every question, so nothing that a trigger remembers reaches the next
  // one.
  auto fires = [&](TimingType type, int32_t value = 0) {
    TriggerData trigger{.Type = type, .Value = value};
    return trigger.TriggerCheck(enemy);
  };
  enemy.Hp = 60;
  EXPECT_TRUE(fires(TimingType::UnderrunHpRate, 50)); // above the ratio, whatever its name says
  enemy.Hp = 40;
  EXPECT_FALSE(fires(TimingType::UnderrunHpRate, 50));
  EXPECT_FALSE(fires(TimingType::Dead));
  EXPECT_FALSE(fires(TimingType::Damaged));
  // Takes exactly the 40 points left, which raises both Dead and Damaged.
  enemy.HpDamaged(40, nullptr, false, false, false);
  EXPECT_TRUE(fires(TimingType::Dead));
  EXPECT_TRUE(fires(TimingType::Damaged));
  flags.Reset();
  EXPECT_FALSE(fires(TimingType::Damaged));

  // Asked twice as one and the same object, because the trigger itself remembers that it has
  // fired.
  TriggerData once{.Type = TimingType::OnlyOnce};
  EXPECT_TRUE(once.TriggerCheck(enemy));
  EXPECT_FALSE(once.TriggerCheck(enemy));
}

TEST_F(SkillTest, PassiveSkillsGoOffByThemselves) {
  world.cards[0].passiveSkill1Id = 1;
  world.cards[0].passiveSkill2Id = 2;
  PassiveSkillObzekt::Obzekt passive{.id = 1,
                                     .triggerId = 1,
                                     .rangeDataId1 = 4,
                                     .minValue1 = 1,
                                     .skillEffectId1 = int64_t(AtkStatusFix),
                                     .skillEffectId2 = -1,
                                     .skillEffectId3 = -1,
                                     .needRecastTime = 5,
                                     .maxLevel = 1};
  world.passives = {passive, passive};
  // No trigger row has the id 99. The skill is still counted among the unit's passives but stays
  // silent.
  world.passives[1].id = 2, world.passives[1].triggerId = 99; // never fires
  world.triggers = {{.id = 1, .type = "timeinterval", .value = 3}};
  BeginWithUnit();
  ASSERT_EQ(unit->PassiveSkills.size(), 2u);
  // Every 45th time that it is asked; while the skill rests for 75 ticks, nobody asks.
  Run(44);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusFix), 0);
  Run(1);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusFix), 1);
  // The second time comes 119 ticks after the first, at tick 164: 74 more ticks of rest, then 45
  // in which the trigger is asked. The first status has no end, so the sum goes from 1 to 2.
  Run(74 + 44);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusFix), 1);
  Run(1);
  EXPECT_EQ(unit->SumStatusEffect(AtkStatusFix), 2);
  EXPECT_THAT(updates->パッシブスキルを発動した方, ElementsAre(unit->Id, unit->Id));
}

}
}
