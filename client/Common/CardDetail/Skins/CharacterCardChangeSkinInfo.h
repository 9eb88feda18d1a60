#pragma once

#include "client/Api/Cards/CharacterCardSkinDatum.h"

namespace Vorn {

// What one press of the save button is about. Picks that the player doesn't own are bought first, in phases:
// all for premium stones together, all for coins together, then each for items, then each store product.
struct CharacterCardChangeSkinInfo {
  // A pick that the skin cache lists is owned, whatever its icon says: an earlier run may have bought it.
  explicit CharacterCardChangeSkinInfo(SkinEntries picks);

  SkinEntries ChoiceSkins, NotOwneds;
  // Phases finished, and in all.
  int32_t NowCount = 0, MaxCount = 0;

  void AddCount() { ++NowCount; }

  static bool IsOwned(int64_t skinId);
  bool IsEnd() const { return NowCount >= MaxCount; }
  // What the present phase buys.
  const SkinEntries& Phase() const { return phases_.at(std::size_t(NowCount)); }
  SkinEntries Products() const;
  // "300煌貨+1,500コイン+¥480"
  std::string TotalText() const;

private:
  SkinEntries PaidWith(VORN::ShopPurchaseContentType type) const;

  std::vector<SkinEntries> phases_;
};

// What the entries cost together, in their one currency.
int64_t PriceOf(const SkinEntries& entries);

}
