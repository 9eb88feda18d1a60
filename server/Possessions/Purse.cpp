#include "server/Possessions/Purse.h"

namespace server {

using namespace VORN;

namespace {

int64_t Subtract(int64_t& balance, int64_t amount, const char* shortage) {
  if (balance < amount) throw Refusal(FailedPrecondition, shortage);
  return balance -= amount;
}

}

int64_t Purse::Take(int64_t userId, const Gift& price) {
  if (price.quantity < 0) throw Refusal(InvalidArgument, "数が正しくありません。");
  if (price.kind == RewardContentType::Item) {
    return possessions_.Change(userId, [&](Owned& owned) {
      auto stack = FindBy(owned.Items, &UserItemInfo::ItemId, price.id);
      int64_t none = 0;
      return Subtract(stack ? stack->Quantity : none, price.quantity, "アイテムが足りません。");
    });
  }
  int64_t left = 0;
  players_.Change(userId, [&](Player& player) {
    auto& counters = *player.Info->UserPropertyInfo;
    auto& gems = *player.Gems;
    switch (price.kind) {
    case RewardContentType::Gold:
      left = Subtract(counters.Gold, price.quantity, "コインが足りません。");
      break;
    case RewardContentType::GachaGem:
      left = Subtract(counters.GachaGem, price.quantity, "蒼環石が足りません。");
      break;
    case RewardContentType::Gem:
      left = Subtract(gems.BalancePoint, price.quantity, "煌貨が足りません。");
      gems.BalanceFreePoint -= std::min(gems.BalanceFreePoint, price.quantity);
      gems.BalancePaidPoint = left - gems.BalanceFreePoint;
      break;
    default: throw Refusal(InvalidArgument, "その支払い方法は使えません。");
    }
  });
  return left;
}

}
