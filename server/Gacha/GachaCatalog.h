#pragma once

// What the gachas offer, from the tables and content/server/Gachas.txt: their terms, prices, lineups and
// exchanges. The published rates and the lottery read the same lineups, so they can't disagree.

#include <map>
#include <optional>
#include <set>

#include "core/Master/Gachas.h"
#include "core/Master/NamedRows.h"
#include "core/Shared/Services/GachaService.h"
#include "server/Content/Calendar.h"
#include "server/Possessions/Gift.h"
#include "server/World.h"

namespace server {

class GachaCatalog {
public:
  using Row = GachaObzekt::Obzekt;
  static constexpr int64_t TutorialGachaId = Vorn::NamedRows::FirstGacha;
  // The last card of such a draw comes from the special rates.
  static constexpr int32_t TenDraw = 10;

  struct PointOffer {
    int64_t id = 0, points = 0;
    Gift goods;
  };

  explicit GachaCatalog(World& world) : GachaCatalog(world.Rules("Gachas.txt"), world.Get<Calendar>()) {}
  GachaCatalog(std::string_view rules, const Calendar& calendar);

  // Refuses an unknown id.
  const Row& Find(int64_t gachaId) const;
  // The term that runs now; none before the first, after the last and between two.
  std::optional<Calendar::Term> OpenTerm(const Row& gacha) const { return calendar_.Running("Gacha", gacha); }
  // The open gachas that players draw by themselves, in their order.
  std::vector<const Row*> Listed() const;
  bool IsShared(const Row& gacha) const { return shared_.contains(gacha.id); }

  VORN::Ref<VORN::GachaInfo> InfoOf(const Row& gacha) const;
  VORN::Ref<VORN::GachaWinningRates> RatesOf(const Row& gacha) const;
  // The unique card ids of so many draws.
  std::vector<int64_t> Draw(const Row& gacha, int32_t times) const;

  VORN::List<VORN::Ref<VORN::GachaExchangeItemInfo>> CeilingItemsOf(int64_t gachaId) const;
  const std::vector<PointOffer>& PointOffers() const { return pointOffers_; }

private:
  const Calendar& calendar_;
  std::map<int64_t, int64_t> skinIds_;
  std::set<int64_t> shared_;
  std::vector<PointOffer> pointOffers_;
};

}
