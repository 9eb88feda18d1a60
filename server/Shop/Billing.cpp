#include "server/Shop/Billing.h"

#include "base/Format.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Wire/StoreReceipt.h"
#include "server/Players/JapaneseTime.h"
#include "server/Players/Players.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;
using Vorn::StoreReceipt;

namespace {

// Yen a month; 0 for no limit. Until a bracket is registered the lowest limit holds.
// content/templates/shop/AgeBracket.txt tells players these limits.
int32_t LimitOf(AgeType age) {
  switch (age) {
  case AgeType::Over20: return 0;
  case AgeType::Over18: return 20'000;
  default: return 5'000;
  }
}

[[noreturn]] void RefuseReceipt() { throw Refusal(InvalidArgument, "購入レシートが正しくありません。"); }

Text MonthNameAt(DateTime time) { return base::Format("{0:yyyyMM}", InJapan(time)); }

StoreReceipt Verified(const Text& encoded) {
  auto receipt = StoreReceipt::Verify(encoded);
  if (!receipt) RefuseReceipt();
  return *receipt;
}

const auto& ProductOf(const Ware& ware) {
  auto* product = MasterDataCollection::platformProductMaster.FindById(ware.productId);
  if (!product) throw Refusal(NotFound, "商品が見つかりません。");
  return *product;
}

}

Billing::Billing(World& world)
    : database_(world.Get<Database>()), players_(world.Get<Players>()), shop_(world.Get<Shop>()) {}

Billing::Month Billing::MonthOf(int64_t userId) const {
  auto name = MonthNameAt(base::Clock::UtcNow());
  auto month = months_.Find(userId);
  return month && month->Name == name ? *month : Month{name};
}

Billing::Limitation Billing::LimitationOf(int64_t userId) const {
  auto month = MonthOf(userId);
  return BillingLimitationInfo{month.Name, month.Age, month.Spent, LimitOf(month.Age)};
}

Billing::Limitation Billing::SetAge(int64_t userId, AgeType age) {
  if (age < AgeType::Over16 || age > AgeType::Over20)
    throw Refusal(InvalidArgument, "年齢を選んでください。");
  return database_.Change([&] {
    auto month = MonthOf(userId);
    if (month.Age != AgeType::Undefined && month.Age != age)
      throw Refusal(FailedPrecondition, "年齢は翌月まで変更できません。");
    month.Age = age;
    months_.Put(userId, month);
    return LimitationOf(userId);
  });
}

void Billing::Prepare(int64_t userId, int64_t wareId, std::optional<int64_t> circleId) {
  auto offer = shop_.Wares().FindWare(wareId);
  if (!offer) throw Refusal(NotFound, "商品が見つかりません。");
  int32_t price = ProductOf(offer->ware).price;
  database_.Change([&] {
    auto customer = shop_.CustomerOf(userId, circleId);
    shop_.CheckOnSale(customer, *offer);
    auto month = MonthOf(userId);
    if (int32_t limit = LimitOf(month.Age); limit > 0 && month.Spent + price > limit)
      throw Refusal(ResourceExhausted, "今月の購入制限額を超えています。");
    announcements_.Put(userId, {wareId, customer.circleId});
  });
}

void Billing::Cancel(int64_t userId) {
  database_.Change([&] { announcements_.Remove(userId); });
}

Shop::Result Billing::Purchase(int64_t userId, const Text& encoded, int64_t wareId) {
  auto receipt = Verified(encoded);
  auto& ware = OfferOf(receipt).ware;
  if (ware.id != wareId) RefuseReceipt();
  return database_.Change([&] {
    if (orders_.Contains(receipt.orderId)) throw Refusal(ReceiptUsed, "このレシートは使用済みです。");
    return Grant(userId, receipt, ware);
  });
}

Shop::Result Billing::Restore(int64_t userId, const Text& productId, const Text& encoded) {
  auto receipt = Verified(encoded);
  if (receipt.productId != productId) RefuseReceipt();
  return database_.Change([&]() -> Shop::Result {
    if (orders_.Contains(receipt.orderId))
      return ShopPurchaseResultInfo{.GemInfo = players_.Get(userId).Gems};
    return Grant(userId, receipt, OfferOf(receipt).ware);
  });
}

Offer Billing::OfferOf(const StoreReceipt& receipt) const {
  for (auto* product : MasterDataCollection::GetPlatformProducts()) {
    if (product->productId != receipt.productId) continue;
    if (auto offer = shop_.Wares().FindProduct(product->id)) return *offer;
  }
  throw Refusal(NotFound, "商品が見つかりません。");
}

Shop::Result Billing::Grant(int64_t userId, const StoreReceipt& receipt, const Ware& ware) {
  auto& product = ProductOf(ware);
  orders_.Put(receipt.orderId, userId);
  auto announced = announcements_.Find(userId);
  if (announced && announced->WareId == ware.id) {
    announcements_.Remove(userId);
  } else {
    announced = Announcement{ware.id, shop_.CustomerOf(userId, std::nullopt).circleId};
  }
  if (auto month = MonthOf(userId); month.Name == MonthNameAt(announced->At)) {
    month.Spent += product.price;
    months_.Put(userId, month);
  }
  players_.Change(userId, [&](Player& player) {
    player.Gems->BalancePaidPoint += product.paidPoint;
    player.Gems->BalanceFreePoint += product.freePoint;
    player.Gems->BalancePoint += product.paidPoint + product.freePoint;
  });
  return shop_.Deliver({userId, announced->CircleId}, ware, announced->At);
}

}
