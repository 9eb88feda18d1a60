#include <gmock/gmock.h>

#include "client/Common/ItemBox/GiftItemDialogContent.h"
#include "client/Scenes/Boxes/ItemBoxController.h"
#include "client/Scenes/Boxes/ItemDialogs.h"
#include "client/Scenes/Boxes/PresentController.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/KeepRewards.h"
#include "core/State/UserData.h"
#include "tests/client/Screen.h"

namespace Vorn {

using namespace VORN;

struct Boxes : Screen {
  static constexpr int64_t Tape = 2101001, RareTape = 2101002, Chest = 2401001, Cap = 100000004001;
  const List<Ref<UserItemInfo>> items{UserItemInfo{1, RareTape, 0}, UserItemInfo{2, Tape, 1234},
                                      UserItemInfo{3, Chest, 1}};

  void SetUp() override {
    Screen::SetUp();
    // The home scene fetches these for the header.
    Allow("stands still for sprite/playericon");
    Allow("stands still for sprite/frame");
    UserData::Instance().UpdateUserItems(items);
    auto datum = std::make_shared<ItemBoxBridgeDatum>();
    datum->ItemBoxInfo->UserItemInfoList = items;
    Load("ItemBox", datum);
    Settle();
  }
  static ItemBoxContent& Grid() { return *engine::Loop::FindFirst<ItemBoxContent>(); }
  static bool Shows(int64_t id) {
    auto* cell = Grid().Owner().FindBelow("Cell" + std::to_string(id));
    return cell && cell->IsActive();
  }
  static void Show(DialogContent& body) {
    DialogManager::Instance()->AllClose();
    DialogManager::Instance()->OpenDialog(SimpleDialogSetting("確認", {{0, "OK"}}), body);
    Settle();
  }
};

TEST_F(Boxes, ForGiftsAllTabsAreThereAndTapsGoToTheCaller) {
  Grid().IsGift = true;
  Grid().SetUp(
      items, {},
      [](const ItemRow* item) {
        auto& body = GiftItemDialogContent::Create();
        body.SetUp(*item, 1234, 1233);
        DialogManager::Instance()->OpenDialog(SimpleDialogSetting("ギフト", {{0, "OK"}}), body);
      },
      nullptr);
  Settle();
  EXPECT_FALSE(Says("着せ替え"));
  TapCaption("強化");
  Shoot("gift-grid");
  EXPECT_FALSE(Shows(RareTape)) << "it is used up";
  TapObject("Cell" + std::to_string(Tape));
  EXPECT_TRUE(Says("経験テープ\nをギフトしますか？") && Says("1233"));
  Shoot("gift");
}

TEST_F(Boxes, ARewardWithoutARecordIsSkipped) {
  TapCaption("育成・その他");
  Grid().UpdateQuantity({nullptr});
  Grid().GetTreasureItem({.ContentId = 2101003}, nullptr);
  Grid().GetTreasureSkin({.ContentId = Cap}, nullptr);
  UserData::Instance().UpdateUserItem(UserItemInfo{1, RareTape, 5});
  Grid().GetTreasureItem({.ContentId = RareTape}, nullptr);
  Settle();
  EXPECT_TRUE(Shows(Tape) && Shows(RareTape));
  EXPECT_FALSE(Shows(2101003));
}

TEST_F(Boxes, OnlyWhatCameWithARewardReachesTheCaches) {
  using enum RewardContentType;
  KeepRewards({nullptr, RewardInfo{Gem, 0, 5}, RewardInfo{Gem, 0, 5, false, RewardItemInfo{}},
               RewardInfo{Item, Tape, 5, false, RewardItemInfo{}},
               RewardInfo{Gold, 0, 5, false, RewardItemInfo{.Gold = 77}},
               RewardInfo{GachaGem, 0, 5, false, RewardItemInfo{}}});
  EXPECT_EQ(Account::headerInfo->GemInfo->BalancePoint, 1250);
  EXPECT_EQ(Account::headerInfo->UserInfo->UserPropertyInfo->Gold, 77);
  EXPECT_EQ(Account::headerInfo->UserInfo->UserPropertyInfo->GachaGem, 3405);
}

TEST_F(Boxes, TheBodiesThatNoFlowOpensCanBeShown) {
  auto& chest = Instantiate<TreasureChestDialog>("boxes/Chest");
  chest.SetItem(*MasterDataCollection::FindItem(Chest));
  Show(chest);
  EXPECT_TRUE(Says("夜回りの宝箱"));
  auto& reward = Instantiate<GetItemDialog>("boxes/Reward");
  reward.SetUp({RewardContentType::Item, Tape, 4321, true}, "");
  Show(reward);
  EXPECT_TRUE(Says("4321") && Says("売却しました"));
  auto& line = Instantiate<PresentGetList>("boxes/PresentLine", &reward.Owner());
  line.SetInfo("Item", Tape, 3);
  EXPECT_EQ(line.text->GetText(), "経験テープ x 3");
}

}
