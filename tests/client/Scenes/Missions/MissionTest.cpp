/*
 * Checks the mission screen with a fixed set of daily missions, and the body of its reward dialog.
 * The fixture hands the missions to the scene through its bridge datum, so the list needs no
 * service on entering. Receiving rewards does go through the services, which then answer with the
 * same lists.
 */
#include <gmock/gmock.h>

#include "client/Scenes/Missions/MissionController.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"
#include "tests/client/Screen.h"

namespace Vorn {

using namespace VORN;

struct MissionScreen : Screen {
  static Ref<MissionInfo> Daily(int64_t id, int64_t value, int64_t target, bool isReceived = false) {
    return MissionInfo{MissionCategory::Daily,
                       id,
                       id,
                       RewardInfo{.ContentType = RewardContentType::Gem, .ContentQuantity = 5},
                       "m" + std::to_string(id),
                       value,
                       target,
                       isReceived};
  }
  // One received mission, one past its target, one half done and one with a target of 0. As
  // gauges, 3 of 2 stops at 1, 1 of 2 gives 0.5, and 0 of 0 counts as full.
  const MissionListInfo lists{{Daily(1, 2, 2, true), Daily(5, 3, 2), Daily(3, 1, 2), Daily(9, 0, 0)}};

  MissionController& Enter() {
    Load("Mission", std::make_shared<MissionBridgeDatum>(lists));
    Settle();
    return *engine::Loop::FindFirst<MissionController>();
  }
};

TEST_F(MissionScreen, BeginsWithTheDailyMissionsReceivableOnesFirst) {
  auto& scene = Enter();
  EXPECT_FALSE(Says("初心者"));
  EXPECT_FALSE(Says("まで"));
  std::vector<std::tuple<std::string, float, bool>> rows;
  for (auto* bar : scene.scrollView->content->GetAllBelow<MissionBer>())
    rows.emplace_back(bar->conditionText->GetText(), bar->gauge->GetFill(),
                      bar->receiveButton->IsInteractable());
  using Row = decltype(rows)::value_type;
  EXPECT_THAT(rows, testing::ElementsAre(Row{"m9", 1, true}, Row{"m3", 0.5, false}, Row{"m5", 1, false},
                                         Row{"m1", 1, true}));
  Shoot("missions-daily");
  // The lists hold no missions for this tab, so the daily rows must go and a text takes their
  // place.
  TapCaption("シーズン");
  EXPECT_TRUE(Says("ミッションはありません"));
  EXPECT_TRUE(scene.scrollView->content->GetAllBelow<MissionBer>().empty());
}

TEST_F(MissionScreen, ARewardWithoutItsRecordLeavesTheBalance) {
  local.services.On(IMissionService::GetMissionInfoListsAsync,
                    [this](auto&) -> Ref<MissionListInfo> { return lists; });
  local.services.On(IMissionService::ReceiveAllItemsAsync, [](auto&) {
    // One reward lacks the record of what was received and the other has an empty one. Both count
    // in the message, but neither names a new balance to take over.
    return List<Ref<RewardInfo>>{
        RewardInfo{.ContentType = RewardContentType::Gem},
        RewardInfo{.ContentType = RewardContentType::Gem, .ReceiveItem = RewardItemInfo{}}};
  });
  auto& scene = Enter();
  // Read after entering and before the tap, so that a change can come from the rewards alone.
  auto balance = Account::headerInfo->GemInfo->BalancePoint;
  TapCaption("まとめて受け取る");
  Settle();
  EXPECT_TRUE(Says("2件の報酬を受け取りました。"));
  TapCaption("OK");
  Settle();
  EXPECT_EQ(Account::headerInfo->GemInfo->BalancePoint, balance);
  EXPECT_FALSE(scene.allGetButton->IsInteractable());
  EXPECT_TRUE(Says("m9")) << "the daily tab stays";
}

TEST_F(MissionScreen, TheRewardBodyTellsCountAndSale) {
  Enter();
  auto& body = Instantiate<MissionDialogContent>("missions/Reward");
  body.SetUp("Gold", 1200, true, 0);
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("確認", {{0, "OK"}}), body);
  Settle();
  EXPECT_TRUE(Says("×1200") && Says("売却"));
  Shoot("missions-reward");
}

}
