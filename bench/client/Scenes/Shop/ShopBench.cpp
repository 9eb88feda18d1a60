// A lineup of 200 rows with five icons each.

#include "bench/client/ScrollBench.h"
#include "client/Common/Buying/ShopLineupItemScroll.h"
#include "client/Common/ShopPages/ShopContent.h"

namespace Vorn {

static void ScrollShop(benchmark::State& state) {
  using namespace VORN;
  ScrollBench screen;
  screen.local.services.On(IShopService::GetBillingLimitationAsync,
                           [](auto&) { return Ref<BillingLimitationInfo>(); });
  ShopLinenupInfo lineup{.HeaderBgAsset = "pink", .BannerAsset = "sale", .HeaderCharacterAsset = "guide"};
  const char* pictures[] = {"starter", "coins", "tape-1", "key-2", "chest-star"};
  for (int i = 0; i < 200; ++i) {
    ShopContentInfo row{.Name = "品物 " + std::to_string(i),
                        .BannerAsset = pictures[i % 5],
                        .PurchaseContentType = ShopPurchaseContentType::Gold,
                        .PurchaseContentQuantity = i * 100};
    for (int k = 0; k < 5; ++k)
      row.RewardList.push_back(ShopRewardInfo{ShopRewardType::Item, 2101001 + k % 3, i});
    lineup.Contents.push_back(row);
  }
  auto datum = std::make_shared<ShopBridgeDatum>();
  datum->ShopLineupInfos = {lineup};
  screen.Load("Shop", datum);
  screen.Settle();
  screen.Scroll(state, *engine::Loop::FindFirst<ShopContent>()->itemScroll->scrollRect);
}
BENCHMARK(ScrollShop)->Iterations(1)->Unit(benchmark::kMillisecond);

}
