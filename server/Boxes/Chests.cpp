#include "server/Boxes/Chests.h"

#include "base/Random.h"
#include "server/Content/ServerTables.h"

namespace server {

using namespace VORN;

namespace {

Gift Draw(int64_t groupId) {
  int64_t total = 0;
  for (auto& row : ServerTables::chestLineupItem.All()) total += row.groupId == groupId ? row.weight : 0;
  int64_t roll = base::Random::Between(0, total);
  for (auto& row : ServerTables::chestLineupItem.All()) {
    if (row.groupId != groupId || (roll -= row.weight) >= 0) continue;
    return {base::ParseEnum<RewardContentType>(row.contentType).value(), row.contentId, row.contentQuantity};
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
    for (int64_t i = 0; i < quantity; ++i) {
      auto gift = Draw(chest->lineupGroupId);
      auto same = std::ranges::find_if(
          gifts, [&](auto& other) { return other.kind == gift.kind && other.id == gift.id; });
      if (same == gifts.end()) {
        gifts.push_back(gift);
      } else {
        same->quantity += gift.quantity;
      }
    }
    auto rewards = possessions_.Give(userId, gifts);
    deeds_.Report(userId, Deed::OpenChest, quantity);
    return rewards;
  });
}

}
