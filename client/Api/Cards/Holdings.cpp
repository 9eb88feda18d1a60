#include "client/Api/Cards/Holdings.h"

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

std::vector<VORN::Ref<VORN::UserCardInfo>> Holdings::Cards() {
  std::vector<VORN::Ref<VORN::UserCardInfo>> cards;
  for (auto& [id, card] : UserData::Instance().UserCards()) cards.push_back(card);
  return cards;
}

}
