/*
 * Checks that long lists stay small: items exist for what is in view, are reused while scrolling,
 * and leave no objects behind. The first two tests use LongList with its controller and pool, the
 * others take the pool, the optimised grid and the fading bar by themselves. In these lists a
 * height of 1 is the top and 0 the end.
 */
#include "client/Common/Lists/FadeScrollbar.h"
#include "client/Common/Lists/ScrollListOptimization.h"
#include "tests/client/Common/Lists/LongList.h"

namespace Vorn {

namespace {

using namespace engine;

struct Lists : Screen {};

// Hidden objects count too, so leftovers can't escape by being inactive.
std::size_t CountObjects(const Object& root) {
  std::size_t count = 0;
  root.Walk(true, [&](Object&) { ++count; });
  return count;
}

TEST_F(Lists, OnlyPlaceholdersInViewHoldItems) {
  auto& list = LongList::Create();
  list.Controller().Setup(5000, list);
  Run(0.1);
  EXPECT_TRUE(Loop::Find("Item0"));
  // At 180 a row, 1920 holds 10.7 rows, so 11 rows of five columns are in view: 55 items.
  EXPECT_LE(list.made, 55);
  list.Scroll().SetHeight(0);
  Run(0.1);
  EXPECT_TRUE(Loop::Find("Item4999"));
  EXPECT_FALSE(Loop::Find("Item0"));
  // The end of the list is filled with images from the pool, so the limit is the same.
  EXPECT_LE(list.made, 55);
}

TEST_F(Lists, RebuildingLeavesNothingBehind) {
  auto& list = LongList::Create();
  std::size_t before = CountObjects(list.Owner());
  for (int round = 0; round < 100; ++round) {
    list.Controller().Setup(120, list);
    list.Pool().Clear();
    for (float height : {1.f, 0.5f, 0.f}) list.Scroll().SetHeight(height), Loop::RunFrame();
  }
  list.Controller().Setup(0, list);
  // Last, because images waiting in the pool would still be counted.
  list.Pool().Clear();
  EXPECT_EQ(CountObjects(list.Owner()), before);
}

TEST_F(Lists, ThePoolIsAQueueWithALimit) {
  auto& pool = Object::Create("Pool").Add<GameObjectPool>();
  pool.MaxPoolCount = 2;
  std::vector<Handle<Image>> images;
  // The limit is 2, so the third is destroyed on being added.
  for (int i = 0; i < 3; ++i) pool.AddObject(images.emplace_back(Object::Create("Item").Add<Image>()).Get());
  EXPECT_FALSE(images[2].Lives());
  // Two images wait, but a request must name their own type.
  EXPECT_FALSE(pool.GetObject<Graphic>());
  EXPECT_EQ(pool.GetObject<Image>(), images[0].Get());
  pool.Owner().SetActive(false);
  EXPECT_FALSE(pool.GetObject<Image>());
}

TEST_F(Lists, TheGridFillsTheViewFirstAndTheRestLater) {
  Object& sheet = LongList::Create().Owner();
  auto& list = sheet.Add<ScrollListOptimization<Image>>();
  auto& grid = *sheet.GetBelow<GridLayout>();
  list.scrollRect = sheet.GetBelow<ScrollView>();
  int created = 0;
  list.Setup(
      Object::Create("Cell").Add<Image>(), [&](Image&, int32_t index) { EXPECT_EQ(index, created++); },
      nullptr, nullptr, &grid);
  list.SettingList(200, 1);
  EXPECT_EQ(list.VerticalCount(), 5);
  // Setup alone makes just the first cells; the rest follow over the next frames, in order of
  // their index.
  EXPECT_LT(created, 60);
  Run(2);
  EXPECT_EQ(created, 200);
  EXPECT_FALSE(list.GetElement(199)->IsActive());
  list.scrollRect->SetHeight(0);
  Run(0.1);
  EXPECT_TRUE(list.GetElement(199)->IsActive());
  EXPECT_FALSE(list.GetElement(0)->IsActive());
  // Without a size there is nothing to divide the view by, yet the count must stay finite.
  grid.cellSize = grid.spacing = {0, 0};
  list.SetLayoutGroup(grid);
  EXPECT_EQ(list.ElementCount(), 2);
}

TEST_F(Lists, TheFadingBarIsSeenWhileItMoves) {
  Object& sheet = Template("Bar\n  + FadeScrollbar grip=Grip fadeTime=0.1\n  Grip hold=fill\n    + Image\n",
                           "test", Bundle::BuiltIn())
                      .Build();
  auto alpha = [&] { return sheet.GetBelow<Image>()->GetColour().a; };
  EXPECT_EQ(alpha(), 0);
  for (int i = 0; i < 10; ++i) sheet.Get<FadeScrollbar>()->Show(float(i) / 10, 0.2f), Loop::RunFrame();
  EXPECT_EQ(alpha(), 1);
  // The 0.2 s given to Show and a fadeTime of 0.1 s add up to this.
  Run(0.3);
  EXPECT_EQ(alpha(), 0);
}

}

}
