#include "client/Api/Cards/CharacterEnhanceApi.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/CardService.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using VORN::ICardService;
using Grown = CharacterEnhanceApi::Grown;

namespace {

Grown Grow(Grown asking, CharacterEnhanceApi::Resources resources, int32_t coin) {
  auto card = co_await std::move(asking);
  if (!card) co_return nullptr;
  Holdings::KeepChanged(card);
  Account::headerInfo->UserInfo->UserPropertyInfo->Gold -= coin;
  for (auto& resource : resources) {
    auto item = Holdings::FindItem(resource->Id);
    if (!item) continue;
    item->Quantity = std::max<int64_t>(item->Quantity - resource->Amount, 0);
    UserData::Instance().UpdateUserItem(item);
  }
  co_return card;
}

}

Grown CharacterEnhanceApi::EnhanceCard(int64_t cardId, Resources resources, int32_t coin) {
  return Grow(WebApi::Ask(ICardService::EnhanceCardAsync, cardId, resources, coin), resources, coin);
}

Grown CharacterEnhanceApi::EnhanceSkill(int64_t cardId, VORN::Ref<VORN::SkillInfo> skillInfo,
                                        Resources resources, int32_t coin) {
  return Grow(WebApi::Ask(ICardService::EnhanceSkillAsync, cardId, skillInfo, resources, coin), resources,
              coin);
}

Grown CharacterEnhanceApi::EvolveCard(int64_t cardId, Resources resources, int32_t coin) {
  return Grow(WebApi::Ask(ICardService::EvolveCardAsync, cardId, resources, coin), resources, coin);
}

Grown CharacterEnhanceApi::AwakeCharacterCard(int64_t cardId, Resource resource, int32_t coin) {
  return Grow(WebApi::Ask(ICardService::AwakeCharacterCardAsync, cardId, resource, coin), {resource}, coin);
}

}
