/*
 * Checks the arithmetic of cards with worked numbers: conversion to whole numbers, growth by
 * level, strength, prices, awakening, evolution, skills, and the hands that weapons go into. The
 * fixture fills the static master tables with a few small rows, and the utilities under test look
 * their rows up there by id. Expected values therefore follow from the fixture's rows, and
 * changing one of them can shift several tests. The tests of plain functions use no tables.
 */
#include <gmock/gmock.h>

#include "core/Cards/CardServiceHelper.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Cards/SkillUtility.h"
#include "core/Cards/SkinUtility.h"
#include "core/Cards/WholeNumber.h"
#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"

namespace {

using namespace Vorn;
using testing::ElementsAre;
using VORN::UserCardInfo;

// The fraction is cut towards zero, so -1.9 gives -1 and not -2. Values out of range, infinity
// included, end at the nearest limit, and NaN becomes 0.
TEST(WholeNumber, LosesTheFractionAndNeverOverflows) {
  EXPECT_EQ(ToWhole<int32_t>(-1.9), -1);
  EXPECT_EQ(ToWhole<int32_t>(2147483647.5), 2147483647);
  EXPECT_EQ(ToWhole<int32_t>(1e30), 2147483647);
  // The smallest int32_t is written as a subtraction because 2147483648 is no int, and neither is
  // its negation.
  EXPECT_EQ(ToWhole<int32_t>(-1.0 / 0.0), -2147483647 - 1);
  EXPECT_EQ(ToWhole<int32_t>(0.0 / 0.0), 0);
  EXPECT_EQ(ToWhole<int64_t>(1e30), std::numeric_limits<int64_t>::max());
}

TEST(CardServiceHelper, StatisticsGrowWithTheLevel) {
  struct Case {
    int32_t level, kind, minLevel, maxLevel, expected;
  };
  // Values run from 100 to 200, and 7 is added at the top level only: level 11 gives 207, level 10
  // gives 190. Halfway, at level 6, kind 1 is linear (150), kind 2 squares the progress (100 + 100
  // * 0.25 = 125) and kind 3 squares what remains (100 + 100 * 0.75 = 175). An unknown kind gives
  // -1, except at the lowest level, where the kind does not matter. A range of a single level must
  // not divide by its zero width.
  for (auto& [level, kind, minLevel, maxLevel, expected] : {
           Case{1, 1, 1, 11, 100},
           Case{11, 1, 1, 11, 207},
           Case{10, 1, 1, 11, 190},
           Case{6, 1, 1, 11, 150},
           Case{6, 2, 1, 11, 125},
           Case{6, 3, 1, 11, 175},
           Case{6, 4, 1, 11, -1},
           Case{5, 4, 5, 5, 100},
           Case{0, 1, 1, 1, 100},
           Case{0, 3, 1, 1, 100},
           Case{0, 0, 1, 1, -1},
       }) {
    EXPECT_EQ(CardServiceHelper::CalcCurrentValue(level, kind, minLevel, maxLevel, 100, 200, 7), expected)
        << "level " << level << " of kind " << kind;
  }
}

// Between the second and the third call only the 2000 is gone, which was worth 500, a quarter of
// it. Two skills of 1 add 178. The last two prices agree because the list 20 and 15 counts as its
// sum, 35.
TEST(CardServiceHelper, StrengthAndPrices) {
  std::vector<int32_t> skills = {1, 1};
  EXPECT_EQ(CardServiceHelper::CalcStrength(200, 2000, 1000, 50, 30, skills), 1918);
  EXPECT_EQ(CardServiceHelper::CalcStrength(200, 2000, 1000, 50, 30, {}), 1740);
  EXPECT_EQ(CardServiceHelper::CalcStrength(200, 0, 1000, 50, 30, {}), 1240);
  EXPECT_EQ(CardServiceHelper::CalcCostToEnhance(15, 1005), 115);
  EXPECT_EQ(CardServiceHelper::CalcCostToEnhance(50, 35), 5);
  EXPECT_EQ(CardServiceHelper::CalcCostToEnhance(50, std::vector<int64_t>{20, 15}), 5);
}

// The tables are static and outlive each test, and so does LoadError, which one test sets and the
// constructor therefore clears. Cards 1, 2 and 3 are the stages 0, 1 and 2 of one family, and card
// 4 is a family of its own.
class CardTest : public testing::Test {
protected:
  CardTest() {
    testing::internal::CaptureStderr();
    Fill(MasterDataCollection::characterCardMaster, {{.id = 1,
                                                      .uniqueCardId = 9,
                                                      .summonCost = 10,
                                                      .awakeId = 1,
                                                      .minLevel = 1,
                                                      .maxLevel = 4,
                                                      .growthKind = 1,
                                                      .levelTableGroupId = 3,
                                                      .maxHpMin = 1000,
                                                      .maxHpMax = 4000,
                                                      .levelMaxHpBonus = 5,
                                                      .activeSkillId = 7,
                                                      .passiveSkill2Id = 8,
                                                      .awakeItemId = 55},
                                                     {.id = 2, .uniqueCardId = 9, .evolutionNumber = 1},
                                                     {.id = 3, .uniqueCardId = 9, .evolutionNumber = 2},
                                                     {.id = 4, .uniqueCardId = 10, .evolutionNumber = 0}});
    // Parameter coefficients are thousandths, so 1001 multiplies by 1.001, while the cost
    // coefficient is added as it is.
    Fill(MasterDataCollection::awakeMaster, {{.id = 1,
                                              .awake1ParamCoef = 1001,
                                              .awake3ParamCoef = 2000,
                                              .awake3CostCoef = 4,
                                              .awake1Cost = 100,
                                              .awake3Cost = 300,
                                              .awake5Cost = 500,
                                              .awake1ItemAmount = 1,
                                              .awake5ItemAmount = 5}});
    // The exp of a row is what it takes to leave that level. The 10 at level 4, the card's
    // highest, must never be spent.
    Fill(MasterDataCollection::levelTableMaster, {{.id = 1, .groupId = 3, .level = 1, .exp = 100},
                                                  {.id = 2, .groupId = 3, .level = 2, .exp = 150},
                                                  {.id = 3, .groupId = 3, .level = 3, .exp = 200},
                                                  {.id = 4, .groupId = 3, .level = 4, .exp = 10}});
    Fill(MasterDataCollection::evolutionRecipesMaster,
         {{.id = 1, .characterCardId = 2, .cost = 70, .resource2Id = 21, .resource2Amount = 3}});
    Fill(MasterDataCollection::activeSkillMaster,
         {{.id = 7, .name = "斬", .levelUpRecipeGroupId = 1, .maxLevel = 10}});
    Fill(MasterDataCollection::passiveSkillMaster, {{.id = 8, .maxLevel = 5}});
    Fill(MasterDataCollection::skillLevelUpRecipesMaster, {{.id = 1, .groupId = 1, .level = 2, .cost = 30}});
    MasterDataCollection::LoadError = false;
  }
  // GoogleTest allows one capture of stderr at a time, so each must be ended before the next test
  // begins its own.
  ~CardTest() { testing::internal::GetCapturedStderr(); }
};

// As a float 1.001 lies a little above its true value, and 1000 times it is cut to 1001. As a
// double it lies a little below, and the same product would be cut to 1000.
TEST_F(CardTest, AwakeningsMultiplyInSinglePrecision) {
  auto* row = MasterDataCollection::FindCharacterCard(1);
  auto* awake = MasterDataCollection::FindAwake(1);
  auto maxHp = [&](int32_t level, int32_t awakeCount) {
    UserCardInfo card{.AwakeCount = awakeCount, .Level = level};
    return CharacterCardUtility::CalcMaxHp(row, &card, awake);
  };
  EXPECT_EQ(maxHp(1, 1), 1001);
  EXPECT_EQ(maxHp(1, 3), 2000);
  // The top level adds its bonus, 4000 + 5. An awake count of 6, beyond the five stages,
  // multiplies by nothing.
  EXPECT_EQ(maxHp(4, 0), 4005);
  EXPECT_EQ(maxHp(4, 6), 4005);
  EXPECT_EQ(CharacterCardUtility::CalcMaxHp(row, nullptr, awake), 0);
}

TEST_F(CardTest, ParametersOfCardsAndRows) {
  auto card = CharacterCardUtility::ConvertCharacterParameter(
      {.CharacterCardId = 1, .AwakeCount = 3, .Level = 2, .ActiveSkillLevel = 4, .PassiveSkill2Level = 2});
  // Level 2 is a third of the way from 1 to 4, so 1000 + 3000 / 3 = 2000, doubled by the third
  // awakening. The cost is 10 + 4.
  EXPECT_EQ(card.Hitpoint, 4000);
  EXPECT_EQ(card.Cost, 14);
  EXPECT_THAT(card.Skils, ElementsAre(4, 2));
  auto top =
      CharacterCardUtility::ConvertCharacterParameterByMaster(*MasterDataCollection::FindCharacterCard(1));
  // A row taken without a card stands at its highest level and skill levels, but without the level
  // bonus of 5. Its list keeps a zero for each empty skill slot, where the list of a card leaves
  // them out.
  EXPECT_EQ(top.Hitpoint, 4000);
  EXPECT_THAT(top.Skils, ElementsAre(10, 0, 0, 5, 0, 0, 0));
  // An unknown card gives an empty result, and not even the level that was asked for is kept.
  EXPECT_EQ(CharacterCardUtility::ConvertCharacterParameter({.CharacterCardId = 99, .Level = 2}).Level, 0);
  // No awake row.
  EXPECT_EQ(CharacterCardUtility::ConvertCharacterParameter({.CharacterCardId = 2, .AwakeCount = 1}).Cost, 0);
}

TEST_F(CardTest, ExperienceBecomesLevels) {
  auto convert = [](int32_t level, int64_t exp) {
    return CharacterCardUtility::ConvertLevel({.CharacterCardId = 1, .Level = level}, exp);
  };
  // 260 pays 100 for level 1 and 150 for level 2, and 10 remain at level 3. An exact payment also
  // rises, with nothing left. At the highest level the experience stays whole.
  EXPECT_EQ(convert(1, 260), std::pair(3, int64_t(10)));
  EXPECT_EQ(convert(1, 100), std::pair(2, int64_t(0)));
  EXPECT_EQ(convert(4, 999), std::pair(4, int64_t(999)));
  // A level past the end is brought back to 3, the last one that still leads to another.
  EXPECT_EQ(CharacterCardUtility::GetLevelTable({.CharacterCardId = 1}, 9)->level, 3);
}

TEST_F(CardTest, EvolutionsTakeARecipe) {
  // The recipe is filed under the card that results: card 1 leads to stage 1 of its family, card
  // 2, whose recipe costs 70.
  auto resources = CharacterCardUtility::GetEvolutionResources({.CharacterCardId = 1});
  ASSERT_TRUE(resources);
  EXPECT_EQ(resources->gold, 70);
  ASSERT_EQ(resources->resources.size(), 1u);
  EXPECT_EQ(resources->resources[0].ContentId, 21);

  // Cards that evolve no further need no recipe, and nobody is sent to the title for it.
  for (auto& last :
       {UserCardInfo{.CharacterCardId = 4}, UserCardInfo{.CharacterCardId = 3, .EvolutionCount = 2}}) {
    auto none = CharacterCardUtility::GetEvolutionResources(last);
    ASSERT_TRUE(none);
    EXPECT_EQ(none->gold, 0);
  }
  // This has to be asked before the next call, which sets the flag for good.
  EXPECT_FALSE(MasterDataCollection::LoadError);

  // A stage without a recipe is a fault of the tables, not a gift.
  EXPECT_FALSE(CharacterCardUtility::GetEvolutionResources({.CharacterCardId = 2, .EvolutionCount = 1}));
  EXPECT_TRUE(MasterDataCollection::LoadError);
}

TEST_F(CardTest, AwakeningsTakeItems) {
  auto amount = [](int32_t awakeCount) {
    return CharacterCardUtility::GetAwakeResources({.CharacterCardId = 1, .AwakeCount = awakeCount})
        ->resources[0]
        .Amount;
  };
  // The count is of awakenings already done, so 0 asks for the first amount and 4 for the fifth. A
  // fully awakened card still gets the fifth.
  EXPECT_EQ(amount(0), 1);
  EXPECT_EQ(amount(4), 5);
  EXPECT_EQ(amount(5), 5);
  EXPECT_EQ(CharacterCardUtility::GetMaxAwakeCount({.CharacterCardId = 1}), 3);
}

TEST_F(CardTest, Skills) {
  ActiveSkillMaster::Row row{.maxLevel = 10};
  // Linear from level 1 to 10: 100 + 900 * 4 / 9 = 500. Without a row the effect is 0.
  EXPECT_EQ(SkillUtility::CalcSkillEffectValue(&row, 5, 100, 1000), 500);
  EXPECT_EQ(SkillUtility::CalcSkillEffectValue<ActiveSkillMaster::Row>(nullptr, 5, 100, 1000), 0);
  VORN::SkillInfo skill{.SkillType = VORN::SkillType::Active, .Id = 7};
  EXPECT_EQ(SkillUtility::GetSkillName(skill), "斬");
  // Recipes are found by the skill's group and the given level. Only level 2 has one, so level 3
  // gives no value at all instead of a free enhancement.
  EXPECT_EQ(SkillUtility::GetEnhanceResources(skill, 2)->gold, 30);
  EXPECT_FALSE(SkillUtility::GetEnhanceResources(skill, 3));
}

TEST(SkinUtility, KindsAndHands) {
  EXPECT_EQ(SkinUtility::GetSkinCategory({.skinCategory = 7}), SkinCategory::SubWeapon);
  EXPECT_EQ(SkinUtility::GetSkinCategory({.skinCategory = 9}), SkinCategory::None);
  EXPECT_EQ(SkinUtility::GetSkinCategoryName(SkinCategory::Tail), "Tail");
  EXPECT_TRUE(SkinUtility::GetSkinCategoryName(SkinCategory::All).IsNull());
  // The name must match with its slash.
  EXPECT_EQ(SkinUtility::GetWeaponCategory("Ax/hammer"), WeaponCategory::Axhammer);
  EXPECT_EQ(SkinUtility::GetWeaponCategory("Axhammer"), WeaponCategory::None);
  EXPECT_EQ(SkinUtility::GetWeaponCategory("katana"), WeaponCategory::None);

  WeaponHandDatum hands{.LeftHandWeaponId = "1", .RightHandWeaponId = "2"};
  // A bow concerns the left hand alone, so the right one keeps its weapon.
  hands.UpdateDatum(SkinUtility::GetWeaponHandDatum({.modelId = 8, .weaponType = "Bow"}));
  EXPECT_EQ(hands.LeftHandWeaponId, "8");
  EXPECT_EQ(hands.RightHandWeaponId, "2");
  hands = SkinUtility::GetSubWeaponHandDatum(WeaponCategory::Bow, "9");
  hands.UpdateDatum("1", "2");
  EXPECT_EQ(hands.LeftHandWeaponId, "");
  EXPECT_EQ(hands.RightHandWeaponId, "2");
  EXPECT_EQ(SkinUtility::GetSubWeaponHandDatum(WeaponCategory::Gun, "9").RightHandWeaponId, "");
}

}
