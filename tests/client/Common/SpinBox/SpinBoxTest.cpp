/*
 * Turns a looping carousel of numbered pages by buttons, swipes and held fingers, and reads the
 * result from where the pages stand. Pages supplies the content, destroys it when it comes back,
 * and notes the selected indexes. Row runs the screen until the pages have come to rest, so it
 * belongs after every move whose outcome is compared.
 */
#include <gmock/gmock.h>

#include "client/Common/SpinBox/SpinBox.h"
#include "tests/client/Screen.h"

namespace Vorn {

namespace {

using namespace engine;
using testing::ElementsAre;

struct Pages : Component, ISpinBoxEventReceiver {
  // The page is named after its index, which is what Row later reads.
  Object* RequestContent(int32_t index) override { return &Object::Create(std::to_string(index)); }
  void BackContent(Object* content) override {
    if (content) content->Destroy();
  }
  void SelectContent(int32_t index) override { selected.push_back(index); }
  std::vector<int32_t> selected;
};

struct Carousel : Screen {
  SpinBox& Create(int32_t count) {
    Object& sheet = Template(R"(
Sheet
  + Canvas
  Box hold=fill
    + Image
    + CanvasGroup
    + SpinBox contentParent=Holder ContentSize=400,400 SpinTime=0.2 offShortcut=true advanceCreateCheck=true
    Holder box=540,960,0,0
)",
                             "test", Bundle::BuiltIn())
                        .Build();
    pages = sheet.Add<Pages>();
    box = sheet.GetBelow<SpinBox>();
    box->Setup(count, *pages, 0);
    Run(0.1);
    return *box;
  }
  // The pages from left to right, once they stand.
  std::string Row() {
    Run(0.5);
    std::map<float, std::string> byPlace;
    // The map sorts by x, and pages at the same place have their names joined, so two that overlap
    // show up. The one at 0 gets the brackets.
    for (Object* page : box->contentParent->Children()) byPlace[page->LocalPosition().x] += page->Name();
    std::string row;
    for (auto& [x, name] : byPlace) row += x == 0 ? "[" + name + "]" : name;
    return row;
  }

  Handle<Pages> pages;
  Handle<SpinBox> box;
};

TEST_F(Carousel, KeepsBothNeighboursThroughButtonsAndSwipes) {
  Create(5);
  EXPECT_EQ(Row(), "4[0]1");
  box->SelectNextButton();
  EXPECT_EQ(Row(), "0[1]2");
  Swipe({540, 960}, 300);
  EXPECT_EQ(Row(), "4[0]1");
  // 120 is too short to turn the page, so it springs back.
  Swipe({540, 960}, 120);
  EXPECT_EQ(Row(), "4[0]1");
  box->SelectPrevButton();
  EXPECT_EQ(Row(), "3[4]0");
  // The swipe that sprang back reports 0 once more, hence the two zeros.
  EXPECT_THAT(pages->selected, ElementsAre(1, 0, 0, 4));
  // With true the step is two pages: from 4 past the end to 1, and from 0 back to 3.
  EXPECT_EQ(box->NextIndex(4, true), 1);
  EXPECT_EQ(box->PrevIndex(0, true), 3);
  // Five pages have the indexes 0 to 4, so 5 is refused.
  EXPECT_FALSE(box->SetIndex(5));
}

TEST_F(Carousel, TakesNoTapFromASecondFingerWhileOneHoldsIt) {
  Create(5);
  auto& group = *box->canvasGroup;
  // Drags 300 to the left and leaves the finger down, so that the state during a swipe can be
  // checked.
  auto hold = [this] {
    Finger(Kind::TouchDown, {540, 960}), Run(0.1);
    Finger(Kind::TouchMove, {240, 960}), Run(0.1);
  };
  hold();
  EXPECT_FALSE(group.blocksTaps);
  Finger(Kind::TouchUp, {240, 960});
  EXPECT_EQ(Row(), "0[1]2");
  EXPECT_TRUE(group.blocksTaps);
  // Hidden meanwhile, it is let go.
  hold();
  box->Owner().SetActive(false);
  // The finger is lifted while the box is hidden, so the swipe must have been ended by the hiding;
  // it still counts and leads from 1 to 2.
  Finger(Kind::TouchUp, {240, 960}), Run(0.1);
  box->Owner().SetActive(true);
  EXPECT_EQ(Row(), "1[2]3");
  EXPECT_TRUE(group.blocksTaps);
}

TEST_F(Carousel, DoesNothingWithoutItems) {
  Create(0).SelectNextButton();
  Swipe({540, 960}, 300);
  Tap({540, 960});
  EXPECT_EQ(Row(), "");
  EXPECT_THAT(pages->selected, ElementsAre());
}

}

}
