#pragma once

// Content comes and goes: an author takes a card back, or the server begins with the version before. What
// players have of it stays stored, and is theirs again once the tables know it again. Until then nobody sees
// it, since the players' devices find no row for it either. So a record is changed like this:
//
//   auto owned = *shelf.Find(userId);
//   auto unknown = HideUnknown(owned);
//   work(owned);
//   unknown.PutBack();
//   shelf.Put(userId, owned);
//
// The record must stay where it is until then.

#include <algorithm>
#include <functional>
#include <vector>

#include "core/Shared/Pack.h"
#include "core/Shared/Services/UserInfo.h"

namespace server {

class UnknownContent {
public:
  // Takes out of the list whose entries have ids, and are in their order, those that aren't known.
  template <class Record, class Test> void Hide(VORN::List<VORN::Ref<Record>>& list, const Test& isKnown) {
    auto hidden = list;
    std::erase_if(hidden, [&](auto& entry) { return isKnown(*entry); });
    if (hidden.empty()) return;
    std::erase_if(list, [&](auto& entry) { return !isKnown(*entry); });
    putBack_.push_back([&list, hidden] {
      list.insert(list.end(), hidden.begin(), hidden.end());
      std::ranges::sort(list, {}, [](auto& entry) { return entry->Id; });
    });
  }
  // Shows another value. It stays when somebody changes it meanwhile.
  template <class Value> void Replace(Value& place, const Value& shown) {
    putBack_.push_back([&place, stored = place, shown] {
      if (VORN::Pack(place) == VORN::Pack(shown)) place = stored;
    });
    place = shown;
  }
  void PutBack() {
    for (auto& part : putBack_) part();
  }

private:
  std::vector<std::function<void()>> putBack_;
};

UnknownContent HideUnknown(VORN::UserInfo& info);
void HideUnknownSkins(UnknownContent& unknown, VORN::UserCardInfo& card);

}
