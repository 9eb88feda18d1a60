#include "server/Shop/Catalog.h"

#include <cstdio>
#include <sstream>
#include <stdexcept>

#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/RuleLines.h"

namespace server {

using namespace VORN;
using base::TimeSpan;
using Cells = std::vector<std::string>;

namespace {

void Require(bool holds, const std::string& otherwise) {
  if (!holds) throw std::invalid_argument(otherwise);
}

template <class Enum> Enum ReadName(const std::string& word) {
  auto value = base::ParseEnum<Enum>(word);
  Require(value.has_value(), "unknown word \"" + word + "\"");
  return *value;
}

// Japanese clock readings; the day `after` is no longer included.
Term Between(DateTime first, DateTime after) {
  return {{first, JapaneseOffset}, {after - TimeSpan{1}, JapaneseOffset}};
}

void ReadTerm(Lineup& lineup, const std::string& text) {
  int y1, m1, d1, y2, m2, d2;
  if (std::sscanf(text.c_str(), "%4d-%2d-%2d %4d-%2d-%2d", &y1, &m1, &d1, &y2, &m2, &d2) == 6) {
    lineup.dates = Between(DateTime(y1, m1, d1), DateTime(y2, m2, d2) + TimeSpan::FromDays(1));
  } else if (!text.empty()) {
    lineup.renewal = ReadName<ShopPurchaseLimitType>(text);
  }
}

Lineup ReadLineup(const Cells& cells) {
  Require(cells.size() == 10, "a lineup has ten cells");
  Lineup lineup{.id = base::RequireNumber<int64_t>(cells[1]),
                .shop = ReadName<ShopType>(cells[2]),
                .category = ReadName<ShopCategory>(cells[3]),
                .name = cells[5],
                .picture = cells[6],
                .banner = cells[7],
                .keeper = cells[8],
                .speech = cells[9]};
  ReadTerm(lineup, cells[4]);
  return lineup;
}

void ReadPrice(Ware& ware, const std::string& text) {
  using enum RewardContentType;
  if (text == "free") {
    ware.price = {Gold, 0, 0};
  } else if (text.starts_with("Store ")) {
    ware.productId = base::RequireNumber<int64_t>(text.substr(6));
  } else {
    auto prices = ReadGifts(text);
    Require(prices.size() == 1, "a ware has one price");
    ware.price = prices[0];
    Require(ware.price.kind == Item || ware.price.kind == Gem || ware.price.kind == Gold, "that can't pay");
  }
}

void ReadMarks(Ware& ware, const std::string& text) {
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    auto value = word.substr(word.find('=') + 1);
    if (word == "hot") {
      ware.isHot = true;
    } else if (word.starts_with("detail=")) {
      ware.detailPicture = "SkinDetail/" + value;
    } else {
      Require(word.starts_with("ground="), "unknown mark \"" + word + "\"");
      ware.groundPicture = value;
    }
  }
}

Ware ReadWare(const Cells& cells) {
  Require(cells.size() == 7, "a ware has seven cells");
  Ware ware{.id = base::RequireNumber<int64_t>(cells[0]), .name = cells[6], .goods = ReadGifts(cells[4])};
  ware.picture = cells[1];
  ReadPrice(ware, cells[2]);
  if (std::istringstream words(cells[3]); !cells[3].empty()) {
    std::string type;
    Require(words >> type >> ware.limit && ware.limit > 0, "a limit is a kind and a count");
    ware.limitType = ReadName<ShopPurchaseLimitType>(type);
  }
  ReadMarks(ware, cells[5]);
  return ware;
}

std::optional<Offer> Find(const Catalog& catalog, int64_t Ware::* member, int64_t value) {
  for (auto& lineup : catalog.lineups) {
    for (auto& ware : lineup.wares) {
      if (value && ware.*member == value) return Offer{lineup, ware};
    }
  }
  return std::nullopt;
}

}

Term Term::Of(ShopPurchaseLimitType limit, DateTime now) {
  using enum ShopPurchaseLimitType;
  auto today = InJapan(now).Clock().Date();
  switch (limit) {
  case Daily:
  case DailyWithinCircle: return Between(today, today + TimeSpan::FromDays(1));
  case Weekly:
  case WeeklyWithinCircle: {
    auto monday = today - TimeSpan::FromDays((today.DayOfWeek() + 6) % 7);
    return Between(monday, monday + TimeSpan::FromDays(7));
  }
  case Monthly:
  case MonthlyWithinCircle: {
    DateTime first(today.Year(), today.Month(), 1);
    return Between(first, first.AddMonths(1));
  }
  default: return Between(DateTime(2020, 1, 1), DateTime(2100, 1, 1));
  }
}

Catalog Catalog::Read(std::string_view text) {
  Catalog catalog;
  ForEachRuleLine("Shop.txt", text, [&](const Cells& cells) {
    if (cells[0] == "lineup") return catalog.lineups.push_back(ReadLineup(cells));
    Require(!catalog.lineups.empty(), "a ware comes before the first lineup");
    auto& lineup = catalog.lineups.back();
    auto ware = ReadWare(cells);
    Require(!catalog.FindWare(ware.id), "another ware has this id");
    Require(!catalog.FindProduct(ware.productId), "another ware sells this store product");
    auto isShared = [](const Gift& gift) { return gift.kind == RewardContentType::ShareGacha; };
    bool needsCircle = ware.IsLimitedByCircle() || std::ranges::any_of(ware.goods, isShared);
    Require(!needsCircle || lineup.shop == ShopType::Circle, "only the circle shop can sell this");
    lineup.wares.push_back(std::move(ware));
  });
  return catalog;
}

std::optional<Offer> Catalog::FindWare(int64_t wareId) const { return Find(*this, &Ware::id, wareId); }

std::optional<Offer> Catalog::FindProduct(int64_t productId) const {
  return Find(*this, &Ware::productId, productId);
}

}
