#pragma once

// What the shops sell (content/server/Shop.txt, which describes its own lines). A lineup is a page, a ware
// one row on it.

#include <optional>
#include <string>
#include <vector>

#include "core/Shared/Services/ShopService.h"
#include "server/Possessions/Gift.h"

namespace server {

// From `start` to `end`, both included.
struct Term {
  base::DateTimeOffset start, end;

  // The Japanese day, week (from Monday) or month in which `now` lies; all time for the other kinds of limit.
  static Term Of(VORN::ShopPurchaseLimitType limit, base::DateTime now);
  bool Contains(base::DateTime utc) const { return start.ToUtc() <= utc && utc <= end.ToUtc(); }
};

struct Ware {
  int64_t id = 0;
  std::string name, picture, detailPicture, groundPicture;
  bool isHot = false;
  // Paid in the game, unless `productId` names a row of the table of store products.
  Gift price;
  int64_t productId = 0;
  VORN::ShopPurchaseLimitType limitType = {};
  int32_t limit = 0;
  // Without the premium stones of a store product, which its row gives.
  std::vector<Gift> goods;

  bool IsLimitedByCircle() const { return limitType >= VORN::ShopPurchaseLimitType::DailyWithinCircle; }
};

struct Lineup {
  int64_t id = 0;
  VORN::ShopType shop = {};
  VORN::ShopCategory category = {};
  std::string name, picture, banner, keeper, speech;
  // Either fixed dates, or a term that begins anew each day, week or month.
  std::optional<Term> dates;
  VORN::ShopPurchaseLimitType renewal = {};
  std::vector<Ware> wares;

  Term TermAt(base::DateTime now) const { return dates ? *dates : Term::Of(renewal, now); }
};

struct Offer {
  const Lineup& lineup;
  const Ware& ware;
};

struct Catalog {
  std::vector<Lineup> lineups;

  // Throws std::runtime_error that names the first wrong line.
  static Catalog Read(std::string_view text);

  std::optional<Offer> FindWare(int64_t wareId) const;
  // Each store product is sold by one ware, so a receipt alone tells what was bought.
  std::optional<Offer> FindProduct(int64_t productId) const;
};

}
