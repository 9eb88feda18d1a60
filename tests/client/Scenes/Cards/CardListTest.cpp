#include "client/Common/CardDetail/Growth/EnhancementPanel.h"
#include "client/Common/CardDetail/Growth/Recommendation.h"
#include "client/Common/CardDetail/Growth/StagePanels.h"
#include "client/Common/CardDetail/TacticsCardDetail.h"
#include "client/Common/CardViews/SortButton.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Scenes/Cards/CardListContent.h"
#include "engine/Figures/Attire.h"
#include "engine/Figures/Figure.h"
#include "tests/client/Scenes/Cards/CardListScreen.h"

namespace Vorn {
namespace {

using testing::ElementsAre;
using Key = GameSaveDatum::ECardListSort;

struct CardList : CardListScreen {
  static constexpr int64_t SmallTape = 2101001;

  static std::vector<int64_t> Order() {
    std::vector<int64_t> ids;
    for (auto* cell : Cells()) ids.push_back(cell->Datum()->Id);
    return ids;
  }
  void OpenFirst() {
    Load("CardList");
    TapObject("Cell");
    RunUntil([] { return Detail().CurrentModel(); });
  }
  static int64_t Gold() { return Account::headerInfo->UserInfo->UserPropertyInfo->Gold; }
};

TEST_F(CardList, SortsByTheSavedKeyThenByCharacter) {
  Own(1, Nagi, 9), Own(2, Gaku, 5), Own(3, Shion, 9), Own(4, Ren, 1), Own(5, Gaku, 5);
  SaveDataUtility::GameSaveDatum.cardListSort = Key(77);
  Load("CardList");
  EXPECT_THAT(Order(), ElementsAre(4, 2, 5, 3, 1));
  TapCaption("レアリティ：降順");
  TapCaption("レベル");
  TapCaption("決定");
  EXPECT_THAT(Order(), ElementsAre(3, 1, 2, 5, 4));
  TapCaption("レベル：降順");
  TapCaption("昇順");
  TapCaption("決定");
  EXPECT_THAT(Order(), ElementsAre(4, 2, 5, 3, 1));
  EXPECT_TRUE(Says("レベル：昇順"));
}

TEST_F(CardList, ShowsTheTopOfANewOrder) {
  OwnMany(40);
  Load("CardList");
  auto& view = *Scene().cardListContent->characterCardList->scrollRect;
  Run(0.1);
  view.SetHeight(0);
  Run(0.1);
  ASSERT_LT(view.Position().y, 0.1f);
  TapCaption("レアリティ：降順");
  TapCaption("決定");
  Run(0.1);
  EXPECT_FLOAT_EQ(view.Position().y, 1);
}

TEST_F(CardList, ACardThatIsGotMeanwhileIsListed) {
  Own(1, Ren);
  OpenFirst();
  Own(2, Gaku);
  Run(0.1);
  Scene().OnClickBack();
  EXPECT_THAT(Order(), ElementsAre(1, 2));
}

TEST_F(CardList, QuickTapsLeaveOnlyTheLastFigure) {
  OwnMany(10);
  OpenFirst();
  auto look = Detail().CurrentModel()->Get<engine::Figure>()->GetLook();
  Scene().OnClickBack();
  auto cells = Cells();
  std::ranges::reverse(cells);
  for (auto* cell : cells) {
    Scene().OnClickBack();
    cell->OnClickCard();
    engine::Loop::RunFrame();
  }
  RunUntil([] { return Detail().CurrentModel(); });
  Run(1);
  auto figures = engine::Loop::FindAll<engine::Figure>();
  ASSERT_EQ(figures.size(), 1u);
  EXPECT_EQ(&figures[0]->GetLook()->View(engine::FigureSide::Front), &look->View(engine::FigureSide::Front));
}

TEST_F(CardList, SkinsAreDecodedWhenTheFigureStandsAndComeOffAgain) {
  constexpr int64_t sign = 100100306001, cap = 100000004001, capModel = 704;
  Own(1, Ren)->SkinIds = {sign, cap};
  OpenFirst();
  engine::Object& model = *Detail().CurrentModel();
  auto worn = [&] { return model.GetAllBelow<engine::Attire>(); };
  ASSERT_EQ(worn().size(), 2u);
  for (auto* attire : worn()) {
    for (auto& part : attire->large->View(engine::FigureSide::Front).parts)
      EXPECT_TRUE(part.sprite->IsDecoded());
  }
  ModelUtility::RemoveSkin(model, capModel, SkinCategory::Head);
  Run(0.1);
  EXPECT_EQ(worn().size(), 1u);
  ModelUtility::RemoveWeapon(model, SkinUtility::GetWeaponHandDatum(*MasterDataCollection::FindSkin(sign)));
  Run(0.1);
  EXPECT_THAT(worn(), testing::IsEmpty());
}

TEST_F(CardList, EveryStageOfEveryCardFitsItsTabsAndPanels) {
  Own(1, Ren);
  OpenFirst();
  for (auto& row : MasterDataCollection::characterCardMaster.All()) {
    auto card = Own(1, row.id, row.maxLevel);
    card->EvolutionCount = row.evolutionNumber;
    card->AwakeCount = row.evolutionNumber;
    auto check = [&] {
      Run(0.05);
      EXPECT_THAT(engine::Sight::CutTexts(), testing::IsEmpty()) << row.id;
    };
    Detail().SetDatum(card);
    for (auto& tab :
         {Detail().footerSkillToggle, Detail().footerProfileToggle, Detail().footerParameterToggle})
      tab->SetOn(true), check();
    using D = CharacterCardDetail;
    for (auto open :
         {&D::OnClickEnhancement, &D::OnClickSkillLevel, &D::OnClickAwake, &D::OnClickEvolution}) {
      (Detail().*open)();
      check();
      // Nothing is held, so nothing can be bought.
      auto* panel = Detail().Owner().GetBelow<GrowthPanel>();
      EXPECT_FALSE(panel->executeButton->Owner().IsActive() && panel->executeButton->IsInteractable())
          << row.id;
      Detail().CloseOverridePanel();
    }
  }
}

TEST_F(CardList, UnderEachStarStandsTheCapOfThatEvolution) {
  Own(1, Ren);
  OpenFirst();
  TapObject("Evolve");
  std::string caps;
  for (auto& label : Detail().cardEvolutionPanel->levelLimitView->levelLimitLabels)
    caps += label->GetText() + " ";
  EXPECT_EQ(caps, "40 50 60 70 80 ");
}

TEST_F(CardList, TwoTapsPayOnceAndTheCachesFollow) {
  auto card = Own(1, Ren);
  UserData::Instance().UpdateUserItem(VORN::UserItemInfo{90, SmallTape, 2});
  std::atomic<int> calls = 0, paid = 0;
  local.services.On(VORN::ICardService::EnhanceCardAsync,
                    [&](auto&, int64_t, const auto& items, int32_t coin) {
                      ++calls, paid = coin;
                      EXPECT_EQ(items[0]->Amount, 2);
                      VORN::Ref<VORN::UserCardInfo> grown = *card;
                      grown->Level = 4;
                      return grown;
                    });
  OpenFirst();
  int64_t gold = Gold();
  TapObject("LevelUp");
  auto& panel = *Detail().cardEnhancementPanel;
  EXPECT_FALSE(panel.executeButton->IsInteractable());
  for (int tap = 0; tap < 3; ++tap) Tap(Middle(panel.heldItemList->GetResourceItem(SmallTape)->Owner()));
  panel.executeButton->Click();
  panel.executeButton->Click();
  Settle();
  EXPECT_EQ(calls, 1);
  EXPECT_GT(paid, 0);
  EXPECT_EQ(Gold(), gold - paid);
  EXPECT_EQ(UserData::Instance().UserItems().At(90)->Quantity, 0);
  EXPECT_FALSE(panel.IsChoicedItem());
  TapCaption("戻る");
  TapCaption("戻る");
  EXPECT_TRUE(Says("Lv4"));
}

TEST_F(CardList, WhatIsGivenAwayIsNoLongerChosen) {
  Own(1, Ren);
  UserData::Instance().UpdateUserItem(VORN::UserItemInfo{90, SmallTape, 2});
  OpenFirst();
  TapObject("LevelUp");
  TapCaption("おすすめ");
  auto& panel = *Detail().cardEnhancementPanel;
  for (int64_t left : {1, 0}) {
    EXPECT_TRUE(panel.executeButton->IsInteractable());
    UserData::Instance().UpdateUserItem(VORN::UserItemInfo{90, SmallTape, left});
    Settle();
    EXPECT_EQ(panel.heldItemList->GetResourceItem(SmallTape)->Count(), left);
  }
  EXPECT_FALSE(panel.executeButton->IsInteractable());
}

TEST_F(CardList, SkillValuesAreRoundedAndBadDescriptionsShown) {
  Own(1, Ren);
  OpenFirst();
  auto& item = *Detail().cardSkillPanel->activeSkillDetail;
  constexpr int64_t summonCost = 13;
  for (auto [raw, text] :
       {std::pair{1500, "1.5"}, {1250, "1.3"}, {1150, "1.1"}, {1550, "1.5"}, {2000, "2"}}) {
    item.SetDatum(PassiveSkillObzekt::Obzekt{.description = "{0}/{1} {",
                                             .minValue1 = raw,
                                             .maxValue1 = raw,
                                             .skillEffectId1 = summonCost,
                                             .minValue2 = 100,
                                             .maxValue2 = 1000,
                                             .maxLevel = 10},
                  4, false);
    EXPECT_EQ(item.description->GetText(), text + std::string("/400 {"));
  }
}

TEST_F(CardList, ACardThatNobodyOwnsIsShownAtItsBest) {
  Load("CardList");
  EXPECT_TRUE(Says("隊員がまだいません\n「募集」で仲間をむかえましょう"));
  Shoot("no-cards");
  Detail().Open(Shion);
  RunUntil([] { return Detail().CurrentModel(); });
  auto& level = *Detail().cardParameterPanel->parameterArea->levelLabel->value;
  EXPECT_EQ(level.GetText(), std::to_string(MasterDataCollection::FindCharacterCard(Shion)->maxLevel));
  Detail().Close();

  Detail().ShowGachaPreview(VORN::UserCardInfo{.Id = Ren, .CharacterCardId = Ren, .CharacterId = 1001});
  Settle();
  EXPECT_EQ(level.GetText(), "80");
  EXPECT_FALSE(Says("進化") || Says("着せ替え"));
  TapCaption("スキル");
  EXPECT_FALSE(Says("進化することで解放されます"));
  Shoot("gacha-preview");
  RunUntil([] { return Detail().CurrentModel(); });
  Detail().Owner().SetActive(false);
  EXPECT_FALSE(Detail().CurrentModel());
}

TEST_F(CardList, TheTacticsDetailIsAPlaceholder) {
  Load("CardList");
  auto& detail = Instantiate<TacticsCardDetail>("cards/TacticsDetail", Scene().Owner().Child("UICanvas"));
  detail.Initialize();
  detail.Open();
  detail.Open();
  Settle();
  TapObject("Evolve");
  EXPECT_EQ(Seen(), "情報: TODO:進化がタップされた処理");
  detail.CloseOverridePanel();
  EXPECT_EQ(detail.Owner().GetAllBelow<SkillCell>().size(), 5u);
}

TEST(Growth, TheRecommendationReachesTheCapWithFewRareItems) {
  using Choice = std::vector<std::pair<int64_t, int64_t>>;
  auto rare = [](int64_t held) { return ExpItem{1, 3, 300, held}; };
  auto common = [](int64_t held) { return ExpItem{2, 1, 100, held}; };
  struct Case {
    std::vector<ExpItem> items;
    int64_t affordable;
    Choice choice;
  };
  for (auto& [items, affordable, choice] : std::vector<Case>{
           {{common(5), rare(5)}, 9999, {{1, 3}, {2, 1}}},
           {{rare(5)}, 9999, {{1, 4}}},
           {{rare(2), common(4)}, 9999, {{1, 2}, {2, 4}}},
           {{rare(5), common(1)}, 9999, {{1, 4}}},
           {{rare(5)}, 600, {{1, 2}}},
           {{common(2), rare(2)}, 700, {{1, 2}, {2, 1}}},
           {{rare(0)}, 9999, {}},
       }) {
    EXPECT_EQ(RecommendExpItems(items, 1000, [most = affordable](int64_t exp) { return exp <= most; }),
              choice);
  }
}

TEST(Growth, VoicesFollowTheStage) {
  EXPECT_EQ(CharacterCardDetail::EvolutionVoice(0), "");
  EXPECT_EQ(CharacterCardDetail::EvolutionVoice(1), "voice54");
  EXPECT_EQ(CharacterCardDetail::EvolutionVoice(5), "voice57");
  EXPECT_EQ(CharacterCardDetail::AwakeVoice(1), "voice58");
  EXPECT_EQ(CharacterCardDetail::AwakeVoice(4), "voice59");
  EXPECT_EQ(CharacterCardDetail::AwakeVoice(5), "voice60");
}

}
}
