/*
 * Opens the reward panel for different counts, checks how the icons are split over two rows, and
 * closes it with a tap that must also call back.
 */
#include "client/Common/Rewards/ReceiveItems.h"
#include "client/Common/Icons/MultiIcon.h"
#include "tests/client/Screen.h"

namespace Vorn {

namespace {

struct Received : Screen {};

TEST_F(Received, ShowsUpToFiveAndEndsWithATap) {
  auto& canvas = engine::Object::Create("Sheet").Add<engine::Canvas>();
  // The upper row takes three before the lower one begins, so 5 gives 3 and 2; with 6 neither row
  // holds an icon.
  for (auto [count, above, below] : {std::tuple(1, 1, 0), {4, 3, 1}, {5, 3, 2}, {6, 0, 0}}) {
    bool isCalled = false;
    auto& panel = ReceiveItems::Create(canvas.Owner());
    panel.SetUp(std::vector<ReceiveItemInfo>(count, {"Gold", 0, 500, count == 4}), [&] { isCalled = true; });
    Run(0.8);
    EXPECT_EQ(panel.topRewardIconContent->GetAllBelow<MultiIcon>().size(), above);
    EXPECT_EQ(panel.bottomRewardIconContent->GetAllBelow<MultiIcon>().size(), below);
    EXPECT_EQ(Says("コインを受け取りました"), count < 6);
    EXPECT_EQ(panel.soldText->IsActive(), count == 4);
    if (count == 4) Shoot("received");
    Tap(Middle(*panel.topRewardIconContent));
    EXPECT_TRUE(isCalled && !panel.IsActive());
  }
}

}

}
