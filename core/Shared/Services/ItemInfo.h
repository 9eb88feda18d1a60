#pragma once

// What a player keeps in the item box, and what pays: items in stacks, skins, and 煌貨, the currency that can
// be bought.

#include "core/Shared/Services/CardInfo.h"

namespace VORN {

struct UserItemInfo {
  int64_t Id = 0;
  int64_t ItemId = 0;
  // A stack that was used up is told once more, with 0.
  int64_t Quantity = 0;
  FIELDS(Id, ItemId, Quantity)
};

struct ItemBoxInfo {
  List<Ref<UserItemInfo>> UserItemInfoList;
  List<Ref<UserSkinInfo>> UserSkinInfoList;
  FIELDS(UserItemInfoList, UserSkinInfoList)
};

// The whole balance, and its parts: given and bought.
struct GemInfo {
  int64_t BalancePoint = 0;
  int64_t BalanceFreePoint = 0;
  int64_t BalancePaidPoint = 0;
  FIELDS(BalancePoint, BalanceFreePoint, BalancePaidPoint)
};

// A material that a request spends.
struct ResourceInfo {
  // The item's id in the tables, not that of a stack.
  int64_t Id = 0;
  int64_t Amount = 0;
  bool IsSold = false;
  FIELDS(Id, Amount, IsSold)
};

}
