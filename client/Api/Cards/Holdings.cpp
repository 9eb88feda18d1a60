#include "client/Api/Cards/Holdings.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using engine::Routine;

// The reply, or its empty value after a failure.
template <class T> static Routine<T> Ask(base::Task<ServiceResult<T>> call) {
  co_await engine::Until([call] { return call.IsDone(); });
  if (call.Error() || !call.Result().IsSuccess()) co_return T();
  co_return call.Result().Response;
}

Routine<bool> Holdings::Refresh() {
  auto& owned = UserData::Instance();
  auto cards = co_await Ask(WebApi::Call(VORN::ICardService::GetCardList));
  if (cards.IsNull()) co_return false;
  owned.UpdateUserCards(cards);
  if (auto box = co_await Ask(WebApi::Call(VORN::IItemBoxService::ListUserItemAsync))) {
    owned.UpdateUserItems(box->UserItemInfoList);
    owned.UpdateUserSkins(box->UserSkinInfoList);
  }
  auto header = co_await Ask(WebApi::Call(VORN::IHeaderService::GetHeaderInfoAsync));
  if (header) Account::headerInfo = header;
  co_return bool(header);
}

Routine<bool> Holdings::FetchAgain() {
  constexpr int tries = 20;
  constexpr float secondsBetween = 3;
  for (int i = 0; i < tries; ++i) {
    if (co_await Refresh()) co_return true;
    co_await engine::Seconds(secondsBetween);
  }
  co_return false;
}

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
