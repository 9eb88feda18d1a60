#pragma once

#include <vector>

#include "core/Shared/Services/CardInfo.h"
#include "core/Shared/Services/ItemInfo.h"

namespace Vorn {

// What the player holds, by the caches.
struct Holdings {
  static int64_t Gold();
  // The first record of that kind of item; absent when the player never had one.
  static VORN::Ref<VORN::UserItemInfo> FindItem(int64_t itemId);
  // In the order of the cache.
  static std::vector<VORN::Ref<VORN::UserCardInfo>> Cards();
  // A card as it has become, also on the player's profile and in the total strength.
  static void KeepChanged(const VORN::Ref<VORN::UserCardInfo>& card);
};

}
