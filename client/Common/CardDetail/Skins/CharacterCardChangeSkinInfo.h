#pragma once

#include "client/Api/Cards/CharacterCardSkinDatum.h"

namespace Vorn {

// One press of the save button: the picks to save, and the phases in which those that the player doesn't own
// are bought. The first phase buys all skins that cost premium stones, the next all that cost coins; then
// each skin that costs items and each store product has a phase of its own.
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
  // Some pick is bought with that.
  bool IsGem() const { return !PaidWith(VORN::ShopPurchaseContentType::Gem).empty(); }
  bool IsCoin() const { return !PaidWith(VORN::ShopPurchaseContentType::Gold).empty(); }
  bool IsItem() const { return ItemCount() > 0; }
  int32_t ItemCount() const { return int32_t(PaidWith(VORN::ShopPurchaseContentType::Item).size()); }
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
