/*
 * Works out what one save has to buy and in which order. The constructor first settles which picks
 * are owned, then splits the rest by currency into phases; the price and text functions add up the
 * same groups for the dialogs.
 */
#include "client/Common/CardDetail/Skins/CharacterCardChangeSkinInfo.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Common/Icons/ContentUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

using enum VORN::ShopPurchaseContentType;

// A store product counts with its price in money, any other offer with its amount of currency. No
// entries give 0.
int64_t PriceOf(const SkinEntries& entries) {
  int64_t sum = 0;
  for (auto& [skin, offer] : entries) sum += offer.IsProduct() ? offer.Price : offer.PurchaseContentQuantity;
  return sum;
}

bool CharacterCardChangeSkinInfo::IsOwned(const VORN::SkinInfo& skin) {
  return skin.Status == VORN::SkinStatus::Owned ||
         std::ranges::any_of(UserData::Instance().UserSkins(),
                             [&](auto& owned) { return owned.second->SkinId == skin.SkinId; });
}

CharacterCardChangeSkinInfo::CharacterCardChangeSkinInfo(SkinEntries picks) : ChoiceSkins(std::move(picks)) {
  for (auto& pick : ChoiceSkins) {
    // The status is corrected before the test below, so a skin bought since the list came isn't
    // bought twice.
    if (IsOwned(pick.SkinInfo)) pick.SkinInfo.Status = VORN::SkinStatus::Owned;
    if (pick.SkinInfo.Status != VORN::SkinStatus::Owned) NotOwneds.push_back(pick);
  }
  // Two gem skins, one coin skin and two item skins give 1 + 1 + 2 phases, so MaxCount is 4. With
  // nothing to buy it is 0 and IsEnd holds from the start.
  if (IsGem()) phases_.push_back(PaidWith(Gem));
  if (IsCoin()) phases_.push_back(PaidWith(Gold));
  for (auto& entry : PaidWith(Item)) phases_.push_back({entry});
  for (auto& entry : Products()) phases_.push_back({entry});
  MaxCount = int32_t(phases_.size());
}

SkinEntries CharacterCardChangeSkinInfo::PaidWith(VORN::ShopPurchaseContentType type) const {
  SkinEntries entries = NotOwneds;
  std::erase_if(entries, [&](auto& entry) {
    // Products are left out whatever their content type says, so no entry lands in two groups.
    return entry.ShopLineupItemDatum.IsProduct() || entry.ShopLineupItemDatum.PurchaseContentType != type;
  });
  return entries;
}

SkinEntries CharacterCardChangeSkinInfo::Products() const {
  SkinEntries entries = NotOwneds;
  std::erase_if(entries, [](auto& entry) { return !entry.ShopLineupItemDatum.IsProduct(); });
  return entries;
}

std::string CharacterCardChangeSkinInfo::TotalText() const {
  std::string text;
  auto add = [&](const char* format, int64_t amount, const base::Text& name) {
    // A currency that isn't needed adds neither text nor a plus sign.
    if (amount > 0) text += (text.empty() ? "" : "+") + base::Format(format, amount, name);
  };
  add("{0:N0}{1}", PriceOf(PaidWith(Gem)), "煌貨");
  add("{0:N0}{1}", PriceOf(PaidWith(Gold)), "コイン");
  // Amounts of the same item are summed: skins for 2 and 3 of it read as 5 here, though each has
  // its own phase.
  base::Dictionary<int64_t, int64_t> items;
  for (auto& [skin, offer] : PaidWith(Item)) items[offer.PurchaseContentId] += offer.PurchaseContentQuantity;
  for (auto& [itemId, amount] : items)
    add("{0:N0}{1}", amount, ContentUtility::GetContentName("Item", itemId));
  add("¥{0:N0}", PriceOf(Products()), "");
  return text;
}

}
