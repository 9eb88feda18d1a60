#pragma once

#include <vector>

#include "core/Shared/Services/CardInfo.h"
#include "core/Shared/Services/ItemInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// What the player holds, by the caches.
struct Holdings {
  // Fetches cards, items, skins and balances anew. It is for after a call that failed: the server may have
  // carried it out although the reply was lost. The player isn't told when this fails as well; the caches then
  // stay as they are, and it returns false.
  static engine::Routine<bool> Refresh();
  // The same for a screen that goes on meanwhile: it tries for a minute, in case the server can't be reached.
  static engine::Routine<bool> FetchAgain();

  static int64_t Gold();
  // The first record of that kind of item; absent when the player never had one.
  static VORN::Ref<VORN::UserItemInfo> FindItem(int64_t itemId);
  // In the order of the cache.
  static std::vector<VORN::Ref<VORN::UserCardInfo>> Cards();
};

}
