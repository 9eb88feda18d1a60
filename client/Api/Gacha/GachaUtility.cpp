#include "client/Api/Gacha/GachaUtility.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

namespace {

using enum GachaUtility::GachaResouce;

VORN::UserPropertyInfo& Property() { return *Account::headerInfo->UserInfo->UserPropertyInfo; }

}

std::optional<GachaUtility::GachaResouce> GachaUtility::ParseResource(const base::Text& type) {
  for (auto kind : {Item, GachaGem, Gem}) {
    if (type == base::EnumText(kind)) return kind;
  }
  return std::nullopt;
}

int32_t GachaUtility::GetResourcePriority(const base::Text& type) {
  auto kind = ParseResource(type);
  return kind == Item ? 10 : kind == GachaGem ? 20 : kind == Gem ? 30 : 0;
}

int64_t GachaUtility::GetResourcePossessionCount(const base::Text& type, int64_t id) {
  auto kind = ParseResource(type);
  if (kind == GachaGem) return Property().GachaGem;
  if (kind == Gem) return Account::headerInfo->GemInfo->BalancePoint;
  auto stack = kind == Item ? Holdings::FindItem(id) : nullptr;
  return stack ? stack->Quantity : 0;
}

base::Text GachaUtility::GetResourceName(const base::Text& type, int64_t id) {
  auto kind = ParseResource(type);
  if (kind == GachaGem) return "蒼環石";
  if (kind == Gem) return "煌貨";
  auto* item = kind == Item ? MasterDataCollection::FindItem(id) : nullptr;
  return item ? item->name : "";
}

void GachaUtility::UpdateResourcePossessionCount(const base::Text& type, int64_t id, int64_t count) {
  auto kind = ParseResource(type);
  if (kind == GachaGem) Property().GachaGem = count;
  if (auto stack = kind == Item ? Holdings::FindItem(id) : nullptr) {
    stack->Quantity = count;
    UserData::Instance().UpdateUserItem(stack);
  }
}

bool GachaUtility::IsTutorial() { return Property().TutorialProgress == int32_t(TutorialStep::Start); }

}
