#include "core/State/KeepRewards.h"

#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

static void KeepBalance(const VORN::RewardInfo& reward, const VORN::RewardItemInfo& now) {
  using enum VORN::RewardContentType;
  auto& header = Account::headerInfo;
  if (!header) return;
  auto& counters = *header->UserInfo->UserPropertyInfo;
  if (reward.ContentType == Gold) counters.Gold = now.Gold;
  if (reward.ContentType == GachaGem) counters.GachaGem += reward.ContentQuantity;
  if ((reward.ContentType == Gem || reward.ContentType == GachaGem) && now.UserGem)
    header->GemInfo = now.UserGem;
}

void KeepRewards(const VORN::List<VORN::Ref<VORN::RewardInfo>>& rewards) {
  using enum VORN::RewardContentType;
  auto& owned = UserData::Instance();
  for (auto& reward : rewards) {
    if (!reward || !reward->ReceiveItem) continue;
    auto& now = *reward->ReceiveItem;
    switch (reward->ContentType) {
    case Item: owned.UpdateUserItem(now.ItemInfo); break;
    case Skin: owned.UpdateUserSkin(now.SkinInfo); break;
    case CharacterCard: owned.UpdateUserCard(now.CardInfo); break;
    default: KeepBalance(*reward, now); break;
    }
  }
}

}
