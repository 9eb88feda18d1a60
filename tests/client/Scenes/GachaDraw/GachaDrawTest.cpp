#include <deque>

#include "client/Common/CardViews/CharacterCardCell.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/GachaDraw/GachaAnimationSceneController.h"
#include "client/Scenes/GachaDraw/GachaResultSceneController.h"
#include "tests/client/Screen.h"

using namespace Vorn;
using namespace engine;
using Calc = GachaEffectCalcController;
using Show = GachaAnimationSceneController;

namespace {

constexpr int64_t Nagi = 101007010, Shion = 101002020, Ren = 101001030;

struct GachaDraw : Screen {
  // Throws when more dice are asked for than were given.
  Calc& WithDice(std::deque<int32_t> given) {
    dice = std::move(given);
    auto& calc = Object::Create("Dice").Add<Calc>();
    calc.Dice100 = [this] {
      int32_t die = dice.at(0);
      dice.pop_front();
      return die;
    };
    return calc;
  }
  static GachaBridgeDatum Drawn(const std::vector<std::pair<int64_t, bool>>& cards) {
    GachaBridgeDatum datum{.GachaResultInfo = VORN::GachaResultInfo{},
                           .AfterExchangeInfo = VORN::GachaExchangeInfo{.GachaCount = 130}};
    for (auto [id, isDuplicate] : cards) {
      datum.GachaResultInfo->Items.push_back(VORN::GachaResultItem{id, isDuplicate});
    }
    return datum;
  }
  static GachaAnimationController& Stage() {
    return *static_cast<Show*>(SceneManager::CurrentController())->_gachaAnimationController;
  }

  std::deque<int32_t> dice;
};

}

TEST_F(GachaDraw, TheDiceChooseTheRoutes) {
  struct {
    int32_t rare5, rare4;
    std::deque<int32_t> dice;
    int32_t start, cistern, errorDialog;
  } cases[] = {
      {0, 0, {67, 1, 28, 1, 10}, 1, 1, 0},     {0, 0, {68, 1, 29, 1, 11}, 0, 0, 4},
      {1, 0, {100, 50, 29, 30, 11}, 0, 4, 10}, {1, 0, {100, 51, 29, 31, 11}, 0, 0, 4},
      {2, 0, {100, 60, 50}, 0, 7, 9},          {2, 0, {100, 61, 51, 61, 70}, 0, 2, 2},
      {2, 1, {100, 90, 51, 61, 95}, 0, 4, 0},  {0, 4, {33, 40, 51, 1, 70}, 1, 2, 1},
      {0, 4, {34, 41, 51, 1, 71}, 0, 0, 5},    {0, 10, {34, 100, 51, 1, 95}, 0, 2, 3},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    auto roll = WithDice(one.dice).CreateGachaEffect(10, one.rare5, one.rare4);
    EXPECT_EQ(int32_t(roll.tapToStart), one.start);
    EXPECT_EQ(Show::ConvertGachaEffectSuisouIndex(roll.suisou, roll.lightPowder), one.cistern);
    EXPECT_EQ(Show::ConvertGachaEffectErrorDialogIndex(roll.errorDialog, roll.proggressBar), one.errorDialog);
    EXPECT_TRUE(dice.empty());
  }
}

TEST_F(GachaDraw, TheDiceChooseWhatACardSeemsAtFirst) {
  struct {
    int32_t rarity;
    bool isTenth;
    std::deque<int32_t> dice;
    int32_t preview;
    bool hasNoise;
  } cases[] = {
      {3, false, {5}, 3, false},          {3, false, {4, 20}, 3, true},      {3, false, {4, 19}, 3, false},
      {4, false, {30}, 4, false},         {4, false, {29, 20}, 3, true},     {4, true, {29}, 4, false},
      {5, false, {29, 29, 19}, 3, false}, {5, false, {29, 30, 20}, 4, true}, {5, true, {1, 1, 1}, 4, false}};
  for (auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    auto roll = WithDice(one.dice).CreateGachaEffectPrivateRareUp(one.rarity, one.isTenth);
    EXPECT_EQ(roll.PreviewRare, one.preview);
    EXPECT_EQ(roll.NoiseEffect, one.hasNoise);
    EXPECT_TRUE(dice.empty());
  }
}

TEST_F(GachaDraw, WhatTheDiceLeadToCanBeCounted) {
  auto& calc = Object::Create("Dice").Add<Calc>();
  auto& text = Object::Create("ResultText").Add<Label>();
  // The tenth card is of rarity 4 at least.
  EXPECT_LT(calc.CountRare4(200)[0], 40);
  auto byEffect = calc.CountEffects(200);
  EXPECT_EQ(byEffect["NormalBar"] + byEffect["RainbowBar"], 200);
  EXPECT_EQ(byEffect["LightPowder"] + byEffect["NonePowder"], 200);
  EXPECT_NE(text.GetText().find("[NoEffect]"), std::string::npos);
}

// A clip that names a missing object or effect is a mistake, which fails the test.
TEST_F(GachaDraw, EveryRouteAndRarityPlaysToItsEndWithBothLayersInStep) {
  Load("GachaAnimation", Drawn({{Ren, false}}));
  auto card = Stage().characterCards.at(0);
  constexpr std::pair<int32_t, int32_t> rarities[] = {{3, 3}, {4, 4}, {5, 5}, {3, 4}, {3, 5}, {4, 5}};
  for (int32_t route = 0; route < 12; ++route) {
    SCOPED_TRACE(route);
    std::tie(card.oldRarity, card.rarity) = rarities[route % 6];
    card.noised = route % 2;
    Stage().Owner().SetActive(false);
    Stage().Owner().SetActive(true);
    Stage().Initialize({card}, route % 2, route % 8, route);
    int completions = 0;
    Stage().IsAnimationCompleteEvent = [&] { ++completions; };
    for (auto state : {std::string(route % 2 ? "StartNoise" : "Start"), std::string("LineUp"),
                       "Star" + std::to_string(card.rarity)}) {
      RunUntil([] { return Stage().IsAnimationPause(); });
      EXPECT_EQ(Stage().gachaAnimationBackground->Anim().Current().state, state);
      EXPECT_TRUE(Stage().gachaAnimationBackground->IsAnimationPause());
      EXPECT_TRUE(Stage().gachaAnimationForeground->IsAnimationPause());
      Stage().OnResumeAnimation();
    }
    RunUntil([&] { return completions == 2; });
  }
}

TEST_F(GachaDraw, InDeveloperModeTheShowNeedsNoTap) {
  Load("GachaAnimation", Drawn({{Nagi, false}}));
  Stage().debug = true;
  Stage().Initialize(Stage().characterCards, 0, 0, 0);
  bool isComplete = false;
  Stage().IsAnimationCompleteEvent = [&] { isComplete = true; };
  RunUntil([&] { return isComplete; });
}

TEST_F(GachaDraw, ATacticsDrawHasNoShow) {
  auto datum = Drawn({{201001010, true}});
  datum.GachaResultInfo->RewardType = VORN::GachaRewardType::TacticsCard;
  Load("GachaAnimation", datum);
  RunUntil([] { return Says("タップして次へ") && Says("募集結果"); });
  EXPECT_FALSE(Loop::FindFirst<GachaResultCell>()->_awakeCell->IsActive()) << "it becomes no items";
}

TEST_F(GachaDraw, ACardThatIsNewerThanTheTablesLeadsToTheTitleWithoutAShow) {
  Allow("CharacterCard"), Allow("master row");
  Load("GachaAnimation", Drawn({{Ren, false}, {7, false}}));
  EXPECT_TRUE(MasterDataCollection::LoadError.exchange(false));
  EXPECT_FALSE(Stage().Owner().IsActive());
  EXPECT_TRUE(Says("スキップ"));
}

TEST_F(GachaDraw, DuplicatesBecomeAwakeningItemsBeforeTheCountIsShown) {
  std::vector<std::pair<int64_t, bool>> cards(10, {Ren, false});
  cards[1] = {Nagi, true}, cards[4] = {Shion, true}, cards[9] = {Ren, true};
  Load("GachaResult", Drawn(cards));
  EXPECT_FALSE(Says("×25"));
  auto& card = *Loop::FindAll<GachaResultCell>()[1]->_cardCell;
  auto isShownWhole = [&] { return card.rarityImageGroup->IsActive() && card.levelText->IsActive(); };
  EXPECT_TRUE(isShownWhole()) << "it is a card still";
  RunUntil([] { return Says("×25"); });
  EXPECT_FALSE(isShownWhole());
  EXPECT_FALSE(Says("130"));
  RunUntil([] { return Says("タップして次へ"); });
  for (auto* text : {"×60", "×300", "130"}) EXPECT_TRUE(Says(text)) << text;
}
