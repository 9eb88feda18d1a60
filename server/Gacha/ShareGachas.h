#pragma once

// Gachas that one member has bought for a circle. For two hours everybody who was a member at the purchase
// may draw ten cards from it, once.

#include "core/Shared/Services/GachaService.h"
#include "server/State/Database.h"
#include "server/World.h"

namespace server {

class Circles;
class GachaCatalog;
class Gachas;
class Players;

class ShareGachas {
public:
  static constexpr base::TimeSpan Duration = base::TimeSpan::FromMinutes(120);

  explicit ShareGachas(World& world);

  // Within the change that takes the buyer's payment.
  void Open(int64_t circleId, int64_t buyerId, int64_t gachaId);
  // What the player can still draw in that circle, oldest first.
  VORN::List<VORN::Ref<VORN::ShareGachaInfo>> Waiting(int64_t circleId, int64_t userId) const;
  VORN::Ref<VORN::GachaResultInfo> Roll(int64_t circleId, int64_t userId, int64_t shareGachaId);
  // The circle has been dissolved.
  void Forget(int64_t circleId) { shares_.Remove(circleId); }

private:
  struct Share {
    int64_t Id = 0, GachaId = 0, BuyerId = 0;
    base::DateTime EndsAt;
    // The members who have not drawn yet.
    VORN::List<int64_t> UserIds;
    FIELDS(Id, GachaId, BuyerId, EndsAt, UserIds)
  };
  using Shares = VORN::List<VORN::Ref<Share>>;
  Shares Running(int64_t circleId) const;

  Database& database_;
  const GachaCatalog& catalog_;
  Gachas& gachas_;
  const Circles& circles_;
  const Players& players_;
  Shelf<int64_t, Shares> shares_{database_, "share gachas"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

}
