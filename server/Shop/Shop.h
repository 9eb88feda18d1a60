#pragma once

// Lists the lineups with what is left of each ware for a player, and sells the wares. Prices, stock and terms
// are the catalog's; nothing that the client says about them is believed. Store products are paid elsewhere
// (Billing.h), which asks here whether one may be sold and has it delivered.

#include "server/Shop/Catalog.h"
#include "server/State/Database.h"
#include "server/World.h"

namespace server {

class Circles;
class Deeds;
class Players;
class Possessions;
class Purse;
class ShareGachas;

struct Customer {
  int64_t userId = 0;
  // The circle whose shop the player is in; it matters only for wares of the circle shop.
  int64_t circleId = 0;
};

class Shop {
public:
  using Lineups = VORN::List<VORN::Ref<VORN::ShopLinenupInfo>>;
  using Result = VORN::Ref<VORN::ShopPurchaseResultInfo>;

  explicit Shop(World& world);

  const Catalog& Wares() const { return catalog_; }

  // The profile shop is the skin pages of the general one.
  Lineups List(int64_t userId, VORN::ShopType type);
  // Refuses strangers, and remembers the circle for the calls that don't name one.
  Lineups ListOfCircle(int64_t userId, int64_t circleId);
  Customer CustomerOf(int64_t userId, std::optional<int64_t> circleId) const;

  // Sells a ware that is paid in the game.
  Result Sell(Customer customer, int64_t lineupId, int64_t wareId);
  // Refuses what that player can't buy now, whatever it costs.
  void CheckOnSale(Customer customer, Offer offer) const;
  // Hands a paid ware over without any check, and counts it for the term in which it was ordered.
  Result Deliver(Customer customer, const Ware& ware, base::DateTime orderedAt);

  // Both within the change that removes the member or the circle.
  void ForgetMember(int64_t circleId, int64_t userId);
  void ForgetCircle(int64_t circleId);

  bool HasFreeDailyWare(int64_t userId) const;

private:
  struct Tally {
    // When the term began in which these were bought.
    int64_t Since = 0;
    int32_t Count = 0;
    FIELDS(Since, Count)
  };

  Lineups List(Customer customer, VORN::ShopType type) const;
  void AddWare(VORN::ShopLinenupInfo& info, Customer customer, const Ware& ware, int32_t order) const;
  // What is sold first come, first served within a circle has a second one for the player, over all circles:
  // else whoever founds one circle after another could buy without limit.
  static std::vector<base::Text> TallyKeys(Customer customer, const Ware& ware);
  static base::Text CircleTallyKey(int64_t circleId, const Ware& ware);
  // Of the running term.
  Tally TallyOf(const base::Text& key, const Ware& ware) const;
  int32_t StockOf(Customer customer, const Ware& ware) const;
  bool IsSoldOut(Customer customer, const Ware& ware) const;
  // Zero for a player who is no member.
  base::TimeSpan VipTimeLeft(int64_t userId) const;
  void ExtendVip(int64_t userId, int64_t days);

  Database& database_;
  Players& players_;
  Possessions& possessions_;
  Purse& purse_;
  const Circles& circles_;
  ShareGachas& shareGachas_;
  Deeds& deeds_;
  const Catalog catalog_;
  Shelf<base::Text, Tally> tallies_{database_, "wares bought"};
  Shelf<int64_t, int64_t> lastCircles_{database_, "last circle shop"};
};

}
