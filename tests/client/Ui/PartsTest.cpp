#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Legal/LawButton.h"
#include "client/Ui/Parts/SafeAreaPadding.h"
#include "client/Ui/Parts/TabWindowController.h"
#include "client/Ui/TapEffects/TapEffectCanvasManager.h"
#include "client/Ui/TapEffects/TapEffectController.h"
#include "engine/Effects/Effect.h"
#include "engine/View/WorldLine.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;

namespace {

struct PartsTest : UiScreen {};

TEST_F(PartsTest, OnlyTheChosenTabsPageTakesTaps) {
  auto& window = engine::Object::Create("Window").Add<TabWindowController>();
  auto& tabs = engine::Object::Create("Tabs", &window.Owner());
  auto& pages = engine::Object::Create("Pages", &window.Owner());
  window.toggles = tabs, window.contents = pages;
  std::vector<engine::Toggle*> toggles;
  std::vector<engine::CanvasGroup*> groups;
  for (auto name : {"a", "b", "c"}) {
    toggles.push_back(&engine::Object::Create(name, &tabs).Add<engine::Toggle>());
    groups.push_back(&engine::Object::Create(name, &pages).Add<engine::CanvasGroup>());
  }
  auto expect = [&](std::size_t shown) {
    for (std::size_t i = 0; i < 3; ++i) {
      EXPECT_EQ(groups[i]->blocksTaps, i == shown) << i;
      EXPECT_EQ(groups[i]->interactable, i == shown) << i;
    }
  };
  Run(0.3);
  expect(0);
  EXPECT_EQ(groups[0]->GetAlpha(), 1);
  toggles[2]->SetOn(true);
  toggles[1]->SetOn(true);
  expect(1);
  // The fades that were under way are over.
  EXPECT_EQ(groups[0]->GetAlpha(), 0);
  EXPECT_EQ(groups[2]->GetAlpha(), 1);
  Run(0.3);
  EXPECT_EQ(groups[1]->GetAlpha(), 1);
  EXPECT_EQ(groups[2]->GetAlpha(), 0);
}

TEST_F(PartsTest, OnlyThePaddingGivesUpItsOwnMargin) {
  engine::Stage::SetSafeArea({{0, 0.25f}, {1, 0.75f}});
  auto& canvas = engine::Object::Create("Canvas").Add<engine::Canvas>();
  auto frame = [&]() -> engine::Object& {
    auto& object = engine::Object::Create("Frame", &canvas.Owner());
    object.SetAnchors({.size = {-80, -60}});
    return object;
  };
  auto& adjusted = frame().Add<SafeAreaAdjuster>().Owner();
  auto& padded = frame().Add<SafeAreaPadding>().Owner();
  Run(0.1);
  EXPECT_EQ(adjusted.Size(), engine::Vec2(1000, 900));
  EXPECT_EQ(padded.Size(), engine::Vec2(1080, 960));
  engine::Stage::SetSafeArea({{0, 0}, {1, 1}});
}

TEST_F(PartsTest, TheLawIsReadOverWhateverIsOpen) {
  Instantiate<engine::Object>("ui/Dialogs");
  auto& manager = *DialogManager::Instance();
  manager.OpenMessage("ショップ", "品物");
  auto below = manager.CurrentDialog;
  engine::Object::Create("Button").Add<LawButton>().OnClick();
  Run(0.5);
  auto* back = dynamic_cast<TextDialogButton*>(manager.GetButton(ButtonType::Negative));
  ASSERT_TRUE(back);
  EXPECT_EQ(back->buttonText->GetText(), "戻る");
  Tap(Middle(back->Owner()));
  EXPECT_EQ(manager.CurrentDialog, below);
}

TEST_F(PartsTest, AFingerLeavesSparksThatBurnOut) {
  TapEffectCanvasManager::Initialize();
  auto places = [] {
    std::vector<engine::Vec2> all;
    for (auto* effect : engine::Loop::FindAll<TapEffectController>())
      all.emplace_back(effect->Owner().Position());
    return all;
  };
  Finger(Kind::TouchDown, {300, 500}, 1), Finger(Kind::TouchDown, {600, 900}, 2);
  engine::Loop::RunFrame();
  ASSERT_EQ(places().size(), 1);
  EXPECT_LT(glm::distance(places()[0], engine::Vec2(300, 1420)), 1);
  Finger(Kind::TouchUp, {300, 500}, 1), Finger(Kind::TouchUp, {600, 900}, 2);
  Run(0.3);
  EXPECT_EQ(places().size(), 1);
  // Five sparks, a line for each pair, as faint at both ends as its fainter spark.
  auto lines = engine::Loop::FindAll<engine::WorldLine>();
  ASSERT_EQ(lines.size(), 10);
  EXPECT_TRUE(std::ranges::any_of(lines, [](auto* line) { return line->startColour != line->endColour; }));
  for (auto* line : lines) {
    EXPECT_EQ(line->startColour.a, line->endColour.a);
    EXPECT_LT(line->startColour.a, 1);
  }
  Run(0.5);
  EXPECT_TRUE(places().empty());
}

}
