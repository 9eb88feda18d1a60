/*
 * Opens the login bonus scene with a prepared list of sheets and checks which of them appear, in
 * what order and with which reward text. A sheet is built from the states of its days. The test
 * waits for the closing caption before it looks at the sheet in front, and taps that sheet away to
 * reach the next.
 */
#include <gmock/gmock.h>

#include "client/Api/Home/LoginBonusBridgeDatum.h"
#include "client/Scenes/LoginBonus/LoginBonusController.h"
#include "tests/client/Screen.h"

namespace Vorn {

using namespace VORN;
using enum LoginBonusRewardStatus;

struct LoginBonusScreen : Screen {
  // The first day has no reward; the others give coins, but for the last, which gives stones.
  static Ref<LoginBonusInfo> Sheet(LoginBonusKind kind, std::vector<LoginBonusRewardStatus> days) {
    LoginBonusInfo info{.Kind = kind, .TitleAsset = "year-end-title", .BannerAsset = "year-end"};
    for (auto status : days) {
      LoginBonusRewardGroupInfo group{.Status = status};
      auto day = info.RewardGroups.size() + 1;
      if (day > 1) group.Rewards = {LoginBonusRewardInfo{0, day == days.size() ? "Gem" : "Gold", 100}};
      info.RewardGroups.push_back(group);
    }
    return info;
  }
  // Until the sheet in front has been stamped.
  static LoginBonusBase& Stamped() {
    RunUntil([] { return Says("タップして閉じる"); });
    return *engine::Loop::FindFirst<LoginBonusController>()->canvas->GetAllBelow<LoginBonusBase>().at(0);
  }
};

TEST_F(LoginBonusScreen, ShowsTheDueSheetsInOrderWithTheirLastDueDay) {
  auto datum = std::make_shared<LoginBonusBridgeDatum>();
  // The second sheet has no day that is due and the third has no days, so both are skipped. The
  // first is due on day 3 of 4, which gives coins. The last has two due days and names the later
  // one, day 3 of 3, which gives stones.
  datum->LoginBonuses = {Sheet(LoginBonusKind(9), {Received, Received, NowReceived, Expired}),
                         Sheet(LoginBonusKind::Event, {Received, NotReceived}),
                         Sheet(LoginBonusKind::Event, {}),
                         Sheet(LoginBonusKind::Special, {Expired, NowReceived, NowReceived})};
  Load("LoginBonus", datum);
  auto* first = dynamic_cast<NormalLoginBonusSetting*>(&Stamped());
  ASSERT_TRUE(first) << "an unknown kind takes the normal sheet";
  EXPECT_FALSE(first->commentObject->IsActive());
  // Two received days and the one received now; the expired day gets no stamp.
  EXPECT_EQ(first->content->GetAllBelow<StampAnimationEvent>().size(), 3u);
  EXPECT_TRUE(Says("コインを受け取りました"));
  TapCaption("タップして閉じる");
  EXPECT_TRUE(dynamic_cast<SpecialLoginBonusSetting*>(&Stamped()));
  EXPECT_TRUE(Says("煌貨を受け取りました"));
}

}
