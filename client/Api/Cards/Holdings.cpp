#include "client/Api/Cards/Holdings.h"

#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

int64_t Holdings::Gold() { return Account::headerInfo->UserInfo->UserPropertyInfo->Gold; }

VORN::Ref<VORN::UserItemInfo> Holdings::FindItem(int64_t itemId) {
  for (auto& [id, item] : UserData::Instance().UserItems()) {
    if (item->ItemId == itemId) return item;
  }
  return nullptr;
}

void Holdings::KeepChanged(const VORN::Ref<VORN::UserCardInfo>& card) {
  auto strengthOf = [](const VORN::UserCardInfo& card) {
    return CharacterCardUtility::ConvertCharacterParameter(card).TotalStrength();
  };
  auto& player = *Account::headerInfo->UserInfo;
  auto& owned = UserData::Instance();
  // The server may know cards that are missing in the tables of this device.
  auto hasRow = [](const VORN::UserCardInfo& card) {
    return MasterDataCollection::characterCardMaster.Exists(card.CharacterCardId);
  };
  auto* before = owned.UserCards().Find(card->Id);
  if (before && hasRow(**before) && hasRow(*card))
    player.UserPropertyInfo->TotalStrength += strengthOf(*card) - strengthOf(**before);
  if (player.ProfileCardInfo && player.ProfileCardInfo->Id == card->Id) player.ProfileCardInfo = card;
  owned.UpdateUserCard(card);
}

std::vector<VORN::Ref<VORN::UserCardInfo>> Holdings::Cards() {
  std::vector<VORN::Ref<VORN::UserCardInfo>> cards;
  for (auto& [id, card] : UserData::Instance().UserCards()) cards.push_back(card);
  return cards;
}

}
