#pragma once

// Draws and what they accumulate. Each card drawn raises the player's ceiling count of that gacha by one;
// when the gacha's term ends, the count becomes gacha points, one for one.

#include "server/Gacha/GachaCatalog.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Purse.h"

namespace server {

class Gachas {
public:
  explicit Gachas(World& world);

  VORN::List<VORN::Ref<VORN::GachaInfo>> List(int64_t userId) const;
  // `payment` names one of the gacha's resources and the whole price.
  VORN::Ref<VORN::GachaResultInfo> Roll(int64_t userId, int64_t gachaId, int32_t times,
                                        const VORN::GachaResourceInfo& payment);
  // A draw that has been paid for already.
  VORN::Ref<VORN::GachaResultInfo> Draw(int64_t userId, const GachaCatalog::Row& gacha, int32_t times);
  // Gives these cards; one that the player has becomes its awakening items.
  VORN::List<VORN::Ref<VORN::GachaResultItem>> Grant(int64_t userId,
                                                     const std::vector<int64_t>& uniqueCardIds);
  VORN::Ref<VORN::GemConvertResultInfo> ConvertGems(int64_t userId, int64_t amount);

  VORN::Ref<VORN::GachaExchangeInfo> CeilingOf(int64_t userId, int64_t gachaId) const;
  VORN::Ref<VORN::GachaCountExchangeResultInfo> ExchangeCount(int64_t userId, int64_t gachaId,
                                                              int64_t uniqueCardId, int64_t price);
  // Some ceiling count of the player pays for a card.
  bool CanExchangeCount(int64_t userId) const;
  VORN::Ref<VORN::GachaPointExchangeInfo> PointsOf(int64_t userId) const;
  VORN::Ref<VORN::GachaPointExchangeResultInfo> ExchangePoints(int64_t userId, int64_t offerId);
  void AddCount(int64_t userId, const GachaCatalog::Row& gacha, int64_t draws);

private:
  struct Ceiling {
    int64_t GachaId = 0, Count = 0;
    base::DateTime EndsAt;
    FIELDS(GachaId, Count, EndsAt)
  };
  struct Standing {
    int64_t Points = 0;
    VORN::List<VORN::Ref<Ceiling>> Ceilings;
    FIELDS(Points, Ceilings)
  };
  // As of now: counts whose term has ended are points.
  Standing StandingOf(int64_t userId) const;

  Database& database_;
  const GachaCatalog& catalog_;
  const Players& players_;
  Possessions& possessions_;
  Purse& purse_;
  Deeds& deeds_;
  Shelf<int64_t, Standing> standings_{database_, "gacha standing"};
};

}
