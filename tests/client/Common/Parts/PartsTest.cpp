/*
 * Sets up the small display parts of one PartsGallery sheet and reads back their texts, sprites,
 * fills and colours. The parts take their rows from the master tables and, for owned amounts, from
 * UserData, both of which are shared beyond a single part. The first test fills the whole sheet
 * for a picture; the others take single parts to their limits, such as unknown ids, full gauges
 * and the largest 64-bit number.
 */
#include <gmock/gmock.h>

#include "client/Common/Gauges/ColorCode.h"
#include "client/Common/Gauges/PlayerExpBar.h"
#include "client/Common/Gauges/SplitGauge.h"
#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/ContentUtility.h"
#include "client/Common/Icons/EnemyIcon.h"
#include "client/Common/Icons/IconCreater.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/PartyPartIcon.h"
#include "client/Common/Icons/SkinIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/Parts/DifficultyLevelGroup.h"
#include "client/Common/Parts/LevelLimitView.h"
#include "client/Common/Parts/ResourceItem.h"
#include "client/Common/Parts/ValueChanger.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "core/Battle/Pieces/Unit.h"
#include "tests/client/Screen.h"

namespace Vorn {

namespace {

using testing::ElementsAre;

constexpr int64_t Tape = 2101001, FirstCard = 101001010;

struct Parts : Screen {
  engine::Object* sheet = nullptr;

  void SetUp() override {
    Screen::SetUp();
    Allow("The screen stands still for");
    sheet = &Instantiate<engine::Object>("PartsGallery");
  }
  // The name must be that of an object in the gallery that carries a T.
  template <class T> T& Part(const std::string& name) { return *sheet->FindBelow(name)->Get<T>(); }
  static const CharacterCardObzekt::Obzekt& Card() {
    return *MasterDataCollection::FindCharacterCard(FirstCard);
  }
};

TEST_F(Parts, EveryPartShowsWhatItIsGiven) {
  int64_t skin = MasterDataCollection::skinMaster.All().begin()->id;
  // Gold and Gem go with id 0, and INT64_MAX shows that a quantity isn't narrowed on its way to
  // the label.
  std::tuple<const char*, int64_t, int64_t> rewards[] = {{"Item", Tape, 0},
                                                         {"Skin", skin, 1},
                                                         {"CharacterCard", Card().uniqueCardId, 1},
                                                         {"Gold", 0, 1500},
                                                         {"Gem", 0, INT64_MAX}};
  for (int number = 1; auto [type, id, quantity] : rewards) {
    auto& icon = Part<MultiIcon>("Reward" + std::to_string(number++));
    icon.SetDatum(type, id);
    icon.SetQuantity(quantity);
    EXPECT_TRUE(icon.ShownIcon()->image->GetSprite()) << type;
    EXPECT_TRUE(Says(std::to_string(quantity)));
  }
  Part<MultiIcon>("Reward4").ActiveGetEffect(true);
  Part<MultiIcon>("SmallReward").SetDatum("GachaGem", 0);
  Part<MultiIcon>("SmallReward").SetQuantity(300);
  // Ten are owned, eight required and four set: Material shows "8/4" in red, and Remaining shows
  // 10 - 4 = 6.
  UserData::Instance().UpdateUserItem(VORN::UserItemInfo{1, Tape, 10});
  for (auto* name : {"Material", "Remaining"}) {
    Part<ResourceItem>(name).SetDatum(Tape);
    Part<ResourceItem>(name).SetRequireCount(8);
    Part<ResourceItem>(name).SetCount(4);
  }
  EXPECT_EQ(Part<ResourceItem>("Material").countText->GetText(), "8/4");
  EXPECT_EQ(Part<ResourceItem>("Material").countText->GetColour(), engine::Colour::FromHex(0xFF0000));
  EXPECT_EQ(Part<ResourceItem>("Remaining").countText->GetText(), "6");
  Part<ResourceItem>("Remaining").ActiveSubButton();
  Part<EnemyIcon>("Enemy").SetBoss(true);
  for (int i = 1; i <= 6; ++i)
    Part<ClassIcon>("Class" + std::to_string(i)).SetClass(ClassIcon::ClassType(i), true);
  for (int i = 1; i <= 4; ++i) Part<AlignmentIcon>("Side" + std::to_string(i)).SetAlignment(i);
  auto unit = Battle::Unit::Read(FirstCard, nullptr);
  sheet->Child("Leader")->Get<PartyPartIcon>()->Setup(*unit, &*unit);
  Part<CardIcon>("Card").SetCardImage(unit->ImageId);
  Part<CardIcon>("Card").SetRarity(4);
  Part<CardIcon>("Card").SetOrganizationObj();
  auto& limits = *sheet->Child("Limits")->Get<LevelLimitView>();
  limits.Setup(4, 2);
  // Six limits are handed over for four stages, so 60 is the last one seen and the fifth label,
  // with index 4, stays hidden.
  limits.SetLevelLimitLabel({30, 40, 50, 60, 70, 80});
  EXPECT_TRUE(Says("60") && !limits.levelLimitLabels[4]->Owner().IsActive());
  Part<DifficultyLevelGroup>("Difficulty").SetLevel(3);
  sheet->Child("Caption")->Get<CaptionLabel>()->SetLabel("体力");
  sheet->Child("Caption")->Get<CaptionLabel>()->SetValue("1,280");
  auto& next = *sheet->Child("Next")->Get<CaptionNextLabel>();
  next.SetLabel("攻撃力"), next.SetValue("420"), next.SetNextValue("465");
  Part<PlayerExpBar>("Exp").SetGauge(120);
  Settle();
  Shoot("parts");
}

TEST_F(Parts, ACardRewardLeavesNoTraceInRowOrIcon) {
  auto& icon = Part<MultiIcon>("Reward1");
  // This copy is what the frame sprites must return to once the card reward has gone.
  auto frames = icon.itemIcon->GetFrameImage().frameSprites;
  // The item row belongs to the shared table, so a card's rarity written into it would show on
  // other icons too.
  int32_t faceRarity = MasterDataCollection::FindItem(Card().iconId)->rarity;
  // The three entries are one and the same sprite, so the check below proves that a card frame was
  // taken, not which of them.
  icon.charaCardFrameImage.assign(3, engine::Bundle::BuiltIn().FindSprite("card-5"));
  icon.SetDatum("CharacterCard", Card().uniqueCardId);
  EXPECT_EQ(icon.itemIcon->GetFrameImage().frameImage->GetSprite(), icon.charaCardFrameImage[0]);
  EXPECT_EQ(MasterDataCollection::FindItem(Card().iconId)->rarity, faceRarity);
  icon.SetDatum("TacticsCard", 1);
  // Setting a quantity must also work while no icon is shown, as with this tactics card.
  icon.SetQuantity(3);
  EXPECT_FALSE(icon.ShownIcon());
  EXPECT_EQ(icon.itemIcon->GetFrameImage().frameSprites, frames);
  EXPECT_EQ(ContentUtility::GetContentName("VIP", 1), "???");
}

TEST_F(Parts, ACardRewardThatIsNewerThanTheTablesLeadsToTheTitle) {
  Allow("CharacterCard"), Allow("master row");
  Part<MultiIcon>("Reward1").SetDatum("CharacterCard", 7);
  // The flag is static; taking it with exchange also clears it, so that it doesn't reach the next
  // test.
  EXPECT_TRUE(MasterDataCollection::LoadError.exchange(false));
}

TEST_F(Parts, ATapOnAnItemCallsBackOrOpensItsTooltip) {
  ToolTipCanvasManager::Initialize();
  auto& icon = Part<MultiIcon>("Reward3");
  int64_t tapped = 0;
  icon.SetDatum("Item", Tape, [&](const ItemRow* row) { tapped = row->id; });
  Run(0.3);
  Tap(Middle(icon.Owner()));
  // Reading and clearing in one go lets the later check for 0 prove that the second tap opened the
  // tooltip without calling back.
  EXPECT_EQ(std::exchange(tapped, 0), Tape);
  icon.EnableTooltip();
  Tap(Middle(icon.Owner()));
  Run(0.2);
  EXPECT_EQ(tapped, 0);
  EXPECT_TRUE(Says(MasterDataCollection::FindItem(Tape)->name));
}

TEST_F(Parts, TheStepperClampsOrLoops) {
  struct Case {
    int64_t start, most, step;
    bool loops, adds;
    int64_t after;
  };
  auto& stepper = Part<ValueChanger>("Stepper");
  // With loops, 5 + 1 goes past 5 and lands on 1, and 1 - 1 lands on 5. Without them, 9 + 3 = 12
  // stops at 10. 16,777,217 is the first whole number that a float can't hold, so counting in
  // floats would show up here. In the last case a plain addition would overflow.
  for (auto c : {Case{5, 5, 1, true, true, 1},
                 {1, 5, 1, true, false, 5},
                 {1, 5, 1, false, false, 1},
                 {9, 10, 3, false, true, 10},
                 {16'777'216, INT64_MAX, 1, false, true, 16'777'217},
                 {INT64_MAX, INT64_MAX, 9, false, true, INT64_MAX}}) {
    stepper.Setup(c.start, c.most, 1, c.step, c.loops);
    c.adds ? stepper.OnClickAddButton() : stepper.OnclickSubButton();
    EXPECT_EQ(stepper.valueText->GetText(), std::to_string(c.after));
  }
}

TEST_F(Parts, ExperienceMovesAPointAFrameAndAlwaysEnds) {
  auto& bar = Part<PlayerExpBar>("Exp");
  std::vector<int32_t> ranks;
  // Counts the end callbacks of all three animations in this test, so the total of 3 below
  // includes the first one.
  int ends = 0;
  // Rank 1 ends at 69.
  bar.PlayGaugeAnimation(65, 10, [&](int32_t rank) { ranks.push_back(rank); }, [&] { ++ends; });
  int frames = 0;
  // The bound of 100 keeps an animation that never ends from hanging the test.
  for (; ends == 0 && frames < 100; ++frames) engine::Loop::RunFrame();
  EXPECT_NEAR(frames, 10, 1);
  EXPECT_THAT(ranks, ElementsAre(2));
  // 65 + 10 = 75 is five points past 70, where rank 2 begins, so 5 of its 99 are filled.
  EXPECT_FLOAT_EQ(bar.maskGauge->GetFill(), 5.f / 99);
  // Nothing gained and a start below zero both end within the call, as no frame runs before the
  // count is checked. The rank callback may be null.
  bar.PlayGaugeAnimation(65, 0, nullptr, [&] { ++ends; });
  bar.PlayGaugeAnimation(-9, 3, nullptr, [&] { ++ends; });
  EXPECT_EQ(ends, 3);
  // Experience beyond the last rank fills the bar and goes no further.
  bar.SetGauge(INT64_MAX);
  EXPECT_EQ(bar.maskGauge->GetFill(), 1);
}

TEST_F(Parts, SegmentsFillOneAfterAnother) {
  auto& gauge = sheet->Add<SplitGauge>();
  for (int i = 0; i < 4; ++i) gauge.gauges.push_back(engine::Object::Create("Segment").Add<engine::Image>());
  // Four segments share 100, so one holds 25: 60 fills two, leaves 10 of 25 or 0.4 for the third,
  // and nothing for the fourth.
  gauge.SetGauge(100, 60);
  EXPECT_EQ(gauge.gauges[1]->GetFill(), 1);
  EXPECT_NEAR(gauge.gauges[2]->GetFill(), 0.4, 1e-5);
  EXPECT_EQ(gauge.gauges[3]->GetFill(), 0);
  // A maximum of 0 must give an empty gauge and not a division by zero.
  gauge.SetGauge(0, 0);
  EXPECT_EQ(gauge.gauges[0]->GetFill(), 0);
  EXPECT_EQ(ColorCode::CheckColor("#cf252b"), ColorCode::GetColor(ColorCode::ColorKind::stamina_Pink));
  // A code that can't be read gives a colour with alpha 0, which is invisible.
  EXPECT_EQ(ColorCode::CheckColor("#12").a, 0);
}

}

}
