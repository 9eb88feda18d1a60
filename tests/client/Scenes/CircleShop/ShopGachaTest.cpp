#include "client/Api/Gacha/GachaUtility.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Common/GachaViews/GachaExchangeFlow.h"
#include "client/Common/GachaViews/WinningRate.h"
#include "client/Scenes/CircleShop/Gacha/ShopGachaContent.h"
#include "core/Shared/Services/BillingService.h"
#include "core/State/Account.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "tests/client/Screen.h"

using namespace Vorn;
using namespace VORN;

namespace {

constexpr int64_t Ticket = 2301001, Shared = 11, Lineup = 12;

// The page's view by itself, with payments that the circle shop's own lineup doesn't use.
struct ShopGachaScreen : Screen {
  GachaStartBridgeDatum offers;
  ShopGachaViewBase* view = nullptr;
  std::vector<int64_t> bought;

  void SetUp() override {
    Screen::SetUp();
    // The circle shop fetches the pictures, and the overlay has the figure's place.
    Allow("The screen stands still for sprite/");
    Allow("Can't Load Model");
    offers.Gachas = {GachaInfo{.Id = Shared,
                               .SkinId = 100900301001,
                               .CircleShopHomeBannerAsset = "circle",
                               .CircleShopGachaBannerAsset = "circle",
                               .CircleShopGachaBgAsset = "draw-sky"},
                     GachaInfo{.Id = 13, .RewardType = GachaRewardType::TacticsCard}};
    offers.ExchangeInfos = {Ceiling(5)};
    auto& services = local.services;
    services.On(IGachaService::GetGachaExchangeInfo, [](auto&, int64_t) { return Ceiling(15); });
    services.On(IShopService::GetBillingLimitationAsync,
                [](auto&) -> Ref<BillingLimitationInfo> { return BillingLimitationInfo{}; });
    services.On(IShopService::PreparePurchaseAsync, [](auto&, int64_t, std::optional<int64_t>) {});
    services.On(IShopService::PurchaseCircleShopAsync,
                [this](auto&, int64_t shopId, int64_t rowId, int64_t) -> Ref<ShopPurchaseResultInfo> {
                  bought.insert(bought.end(), {shopId, rowId});
                  return ShopPurchaseResultInfo{};
                });
    services.On(IGoogleBillingService::PurchaseShopLineupAsync, [this](auto&, const Text&, int64_t rowId) {
      bought.push_back(rowId);
      return Ref<GooglePurchaseInfo>();
    });
    Login();
  }
  static Ref<GachaExchangeInfo> Ceiling(int64_t count) {
    return GachaExchangeInfo{Shared, count, 0, {GachaExchangeItemInfo{.Price = 200}}};
  }
  static ShopLineupItemDatum Row(int64_t id, int32_t tickets, int64_t gachaId = Shared) {
    ShopLineupItemDatum row;
    row.Id = id, row.ShopId = Lineup, row.Name = "みんなで募集";
    row.PurchaseContentType = ShopPurchaseContentType::Item;
    row.PurchaseContentId = Ticket, row.PurchaseContentQuantity = tickets;
    if (gachaId) row.InnerItems = {{ShopRewardType::ShareGacha, gachaId, 1}};
    return row;
  }
  void Show(std::vector<ShopLineupItemDatum> rows, bool isForTactics = false) {
    auto& canvas = *Instantiate<engine::Object>("parts/scene").Child("UICanvas");
    if (isForTactics) {
      view = TacticsView(canvas);
    } else {
      view = &Instantiate<ShopCharacterGachaView>("gacha/shop-view", &canvas);
    }
    view->exchange = Instantiate<GachaExchangeFlow>("gacha/Exchange", &canvas);
    view->exchange->Initialize(offers, [] {});
    view->Initialize();
    ShopDatum lineup;
    lineup.Items = std::move(rows);
    view->SetData(ShopGachaContent::ConvertToCharacterGachaData(lineup, offers), offers.ExchangeInfos,
                  nullptr, 0);
    Settle();
  }
  // No page places this one.
  static ShopGachaViewBase* TacticsView(engine::Object& canvas) {
    constexpr const char* text = R"(View from=gacha/shop-view
  + ShopTacticsGachaView _gachaImage=Logo _termText=Term _gachaPointText=Points/Caption \
      _exchangePointArea=Points _exchangeShopButton=Exchange _notOpenImageObject=NotOpen \
      _exchangePointGaugeBar=Mileage winningRate=. _gachaBannerSpinBox=Banners _gachaDrawButton=Buy
)";
    return engine::Template(text, "test", engine::Bundle::BuiltIn())
        .Build(&canvas)
        .Get<ShopTacticsGachaView>();
  }
  static void PressBuy() {
    TapCaption("10回");
    TapCaption("購入");
  }
};

}

TEST_F(ShopGachaScreen, TwoRowsSellOneGachaForTheirOwnNumberOfItems) {
  UserData::Instance().UpdateUserItem(UserItemInfo{.Id = 9001, .ItemId = Ticket, .Quantity = 7});
  GachaUtility::UpdateResourcePossessionCount("Item", Ticket, 7);
  // No gacha, a tactics gacha and an unknown one give no banner.
  Show({Row(1, 10), Row(2, 1, 0), Row(3, 1, 13), Row(4, 1, 99), Row(5, 7)});
  PressBuy();
  EXPECT_EQ(Title(), "アイテム不足");
  EXPECT_TRUE(Says("人事チケットが3個足りません。"));
  TapCaption("OK");

  view->_gachaBannerSpinBox->_spinBox->SelectNextButton();
  RunUntil([&] { return view->CurrentGachaDatum()->ShopItemData->Id == 5; });
  PressBuy();
  EXPECT_TRUE(Says("上記アイテムを7個消費して、"));
  TapCaption("購入する");
  EXPECT_EQ(bought, (std::vector<int64_t>{Lineup, 5}));
  EXPECT_TRUE(Says("まで有効"));
  TapCaption("OK");
  EXPECT_TRUE(Says("15/200"));
  EXPECT_EQ(offers.ExchangeInfos[0]->GachaCount, 15);
}

TEST_F(ShopGachaScreen, AStoreProductIsCancelledAndThenBought) {
  auto row = Row(6, 0);
  row.ContentType = ShopContentType::ShopProductContent, row.GoogleProdcutId = 1001;
  Show({row}, true);
  bool isOpen = false;
  PurchaseManager::CreatePurchaseObject();
  PurchaseManager::Setup({{{"vorn.stone.60", 120, "甲"}}}, [&] { isOpen = true; }, [](auto) {});
  RunUntil([&] { return isOpen; });
  auto answerSheet = [this](const char* caption, const char* outcome) {
    TapCaption("10回");
    // TapCaption would wait for the loading overlay, which stays up under the store's sheet.
    auto buy = Reach("購入");
    Tap({buy.x, 1920 - buy.y});
    RunUntil([] { return Says("支払う"); });
    Run(0.5);
    TapCaption(caption);
    RunUntil([&] { return Says(outcome); });
    Settle();
    TapCaption("OK");
  };
  answerSheet("やめる", "購入をキャンセルしました。");
  EXPECT_TRUE(bought.empty());
  answerSheet("支払う", "まで有効");
  EXPECT_EQ(bought, std::vector<int64_t>{6});
  EXPECT_TRUE(Says("15/200"));
}
