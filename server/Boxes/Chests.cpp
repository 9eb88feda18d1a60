/*
 * Opens a player's chests inside one database change: it takes them from the player, draws a gift
 * for each, merges equal ones, gives the result and reports the deed. Draw picks by weight from
 * the chest's lineup group, and Open tells it which gifts to leave out.
 */
#include "server/Boxes/Chests.h"

#include "base/Random.h"
#include "server/Content/ServerTables.h"

namespace server {

using namespace VORN;

namespace {

Gift Draw(int64_t groupId, const std::function<bool(const Gift&)>& isUseless) {
  std::vector<std::pair<Gift, int64_t>> lineup;
  int64_t total = 0;
  for (auto& row : ServerTables::chestLineupItem.All()) {
    if (row.groupId != groupId) continue;
    Gift gift{base::ParseEnum<RewardContentType>(row.contentType).value(), row.contentId,
              row.contentQuantity};
    if (isUseless(gift)) continue;
    lineup.emplace_back(gift, row.weight);
    // Adds up the remaining entries only, so what is left out raises the chances of the others.
    total += row.weight;
  }
  int64_t roll = base::Random::Between(0, total);
  for (auto& [gift, weight] : lineup) {
    // With weights 10, 30 and 60, a roll of 35 falls to 25 at the first entry and to -5 at the
    // second, which is drawn.
    if ((roll -= weight) < 0) return gift;
  }
  throw Refusal(FailedPrecondition, "この宝箱は今は開けられません。");
}

}

List<Ref<RewardInfo>> Chests::Open(int64_t userId, int64_t stackId, int64_t quantity) {
  if (quantity < 1 || quantity > MaxAtOnce)
    throw Refusal(InvalidArgument, "一度に開けられるのは99個までです。");
  return database_.Change([&] {
    auto stack = FindBy(possessions_.Get(userId).Items, &UserItemInfo::Id, stackId);
    auto* chest = stack ? ServerTables::chestItem.FindById(stack->ItemId) : nullptr;
    if (!chest) throw Refusal(NotFound, "宝箱が見つかりません。");
    purse_.Take(userId, {RewardContentType::Item, chest->id, quantity});
    std::vector<Gift> gifts;
    // A second skin of a kind is worth nothing.
    auto isUseless = [&, owned = possessions_.Get(userId)](const Gift& gift) {
      auto isSame = [&](auto& drawn) { return drawn.kind == gift.kind && drawn.id == gift.id; };
      // `owned` was read before this call gave anything, so skins drawn a moment ago are looked
      // for in `gifts` too.
      return gift.kind == RewardContentType::Skin &&
             (owned.HasSkin(gift.id) || std::ranges::any_of(gifts, isSame));
    };
    for (int64_t i = 0; i < quantity; ++i) {
      auto gift = Draw(chest->lineupGroupId, isUseless);
      auto same = std::ranges::find_if(
          gifts, [&](auto& other) { return other.kind == gift.kind && other.id == gift.id; });
      if (same == gifts.end()) {
        gifts.push_back(gift);
      } else {
        // Two draws of 100 Gold become one gift of 200.
        same->quantity += gift.quantity;
      }
    }
    auto rewards = possessions_.Give(userId, gifts);
    deeds_.Report(userId, Deed::OpenChest, quantity);
    return rewards;
  });
}

}
