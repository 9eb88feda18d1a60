#pragma once

#include "client/Api/Cards/CharacterCardSkinDatum.h"

namespace Vorn {

// What one press of the save button is about. Picks that the player doesn't own are bought first, in phases:
// all for premium stones together, all for coins together, then each for items, then each store product.
struct CharacterCardChangeSkinInfo {
  explicit CharacterCardChangeSkinInfo(SkinEntries picks);

  SkinEntries ChoiceSkins, NotOwneds;
  // Phases finished, and in all.
  int32_t NowCount = 0, MaxCount = 0;

  void AddCount() { ++NowCount; }

  // By the server's list or by the skin cache. The list knows of a purchase whose reply was lost; the cache
  // knows of one that was made after the list came.
  static bool IsOwned(const VORN::SkinInfo& skin);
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
