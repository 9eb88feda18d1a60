#pragma once

// Purchases with money. Everything that can forbid one (stock, term, the monthly limit) is checked when it is
// announced, before the player pays. A receipt is then always granted, and only once.

#include "base/Clock.h"
#include "server/Shop/Shop.h"

namespace Vorn {
struct StoreReceipt;
}

namespace server {

class Billing {
public:
  using Limitation = VORN::Ref<VORN::BillingLimitationInfo>;
  // The status for a receipt that has been granted before.
  static constexpr int32_t ReceiptUsed = 3000;

  explicit Billing(World& world);

  // An age bracket holds for the month in which it was registered.
  Limitation LimitationOf(int64_t userId) const;
  Limitation SetAge(int64_t userId, VORN::AgeType age);

  void Prepare(int64_t userId, int64_t wareId, std::optional<int64_t> circleId);
  void Cancel(int64_t userId);
  // Refuses a used receipt with ReceiptUsed.
  Shop::Result Purchase(int64_t userId, const base::Text& receipt, int64_t wareId);
  // Answers a used receipt with an empty result, so that the client closes its transaction.
  Shop::Result Restore(int64_t userId, const base::Text& productId, const base::Text& receipt);

private:
  struct Month {
    // "202405"
    base::Text Name;
    VORN::AgeType Age = {};
    int32_t Spent = 0;
    FIELDS(Name, Age, Spent)
  };
  // For when the ware's receipt comes, which may be days later: it counts for the month, and the stock, of
  // the time when it was announced.
  struct Announcement {
    int64_t WareId = 0, CircleId = 0;
    base::DateTime At = base::Clock::UtcNow();
    FIELDS(WareId, CircleId, At)
  };

  Month MonthOf(int64_t userId) const;
  Offer OfferOf(const Vorn::StoreReceipt& receipt) const;
  Shop::Result Grant(int64_t userId, const Vorn::StoreReceipt& receipt, const Ware& ware);

  Database& database_;
  Players& players_;
  Shop& shop_;
  Shelf<int64_t, Month> months_{database_, "billing month"};
  Shelf<int64_t, Announcement> announcements_{database_, "announced purchase"};
  // Who was granted each order.
  Shelf<base::Text, int64_t> orders_{database_, "granted order"};
};

}
