#include "client/Api/Cards/CharacterEnhanceApi.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using engine::Routine;
using VORN::ICardService;

namespace {

Routine<> Grow(Asking<VORN::Ref<VORN::UserCardInfo>> asking, CharacterEnhanceApi::Resources resources,
               int32_t coin, CharacterEnhanceApi::Grown callback, ErrorCallback errorCallback) {
  auto card = co_await std::move(asking);
  if (!card) co_return errorCallback();
  UserData::Instance().UpdateUserCard(card);
  Account::headerInfo->UserInfo->UserPropertyInfo->Gold -= coin;
  for (auto& resource : resources) {
    auto item = Holdings::FindItem(resource->Id);
    if (!item) continue;
    item->Quantity = std::max<int64_t>(item->Quantity - resource->Amount, 0);
    UserData::Instance().UpdateUserItem(item);
  }
  if (callback) callback(card);
}

}

Routine<> CharacterEnhanceApi::EnhanceCard(int64_t cardId, Resources resources, int32_t coin, Grown callback,
                                           ErrorCallback errorCallback) {
  co_await Grow(WebApi::Ask(ICardService::EnhanceCardAsync, cardId, resources, coin), resources, coin,
                callback, errorCallback);
}

Routine<> CharacterEnhanceApi::EnhanceSkill(int64_t cardId, VORN::Ref<VORN::SkillInfo> skillInfo,
                                            Resources resources, int32_t coin, Grown callback,
                                            ErrorCallback errorCallback) {
  co_await Grow(WebApi::Ask(ICardService::EnhanceSkillAsync, cardId, skillInfo, resources, coin), resources,
                coin, callback, errorCallback);
}

Routine<> CharacterEnhanceApi::EvolveCard(int64_t cardId, Resources resources, int32_t coin, Grown callback,
                                          ErrorCallback errorCallback) {
  co_await Grow(WebApi::Ask(ICardService::EvolveCardAsync, cardId, resources, coin), resources, coin,
                callback, errorCallback);
}

Routine<> CharacterEnhanceApi::AwakeCharacterCard(int64_t cardId, Resource resource, int32_t coin,
                                                  Grown callback, ErrorCallback errorCallback) {
  Resources resources{resource};
  co_await Grow(WebApi::Ask(ICardService::AwakeCharacterCardAsync, cardId, resource, coin), resources, coin,
                callback, errorCallback);
}

}
