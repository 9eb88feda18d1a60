#pragma once

// Content comes and goes: an author takes a card back, or the server begins with the version before. What
// players have of it stays stored, and is theirs again once the tables know it again. Until then nobody sees
// it, since the players' devices find no row for it either. So a record is changed like this:
//
//   auto owned = *shelf.Find(userId);
//   auto unknown = HideUnknown(owned);
//   work(owned);
//   unknown.PutBack(owned);
//   shelf.Put(userId, owned);
//
// `work` may replace any part of the record. So nothing is kept by its address: a place is a function that
// finds the value in the record each time, and returns null when it isn't there any more.
//
//   unknown.Replace(info, [](VORN::UserInfo& info) { return &info.HonorId; }, int64_t(0));

#include <algorithm>
#include <functional>
#include <type_traits>
#include <vector>

#include "core/Shared/Pack.h"
#include "core/Shared/Services/UserInfo.h"

namespace server {

template <class Record> class UnknownContent {
public:
  // Takes out of the list whose entries have ids, and are in their order, those that aren't known.
  template <class Place, class Test> void Hide(Record& record, Place place, const Test& isKnown) {
    CheckPlace<Place>();
    auto& list = *place(record);
    auto hidden = list;
    std::erase_if(hidden, [&](auto& entry) { return isKnown(*entry); });
    if (hidden.empty()) return;
    std::erase_if(list, [&](auto& entry) { return !isKnown(*entry); });
    putBack_.push_back([place, hidden](Record& changed) {
      auto& rest = *place(changed);
      rest.insert(rest.end(), hidden.begin(), hidden.end());
      std::ranges::sort(rest, {}, [](auto& entry) { return entry->Id; });
    });
  }
  // Shows another value. It stays when somebody changes it meanwhile. `ids` are handed to `place`.
  template <class Place, class Value, class... Ids>
  void Replace(Record& record, Place place, const Value& shown, Ids... ids) {
    CheckPlace<Place>();
    Value& value = *place(record, ids...);
    putBack_.push_back([place, stored = value, shown = VORN::Pack(shown), ids...](Record& changed) {
      Value* now = place(changed, ids...);
      if (now && VORN::Pack(*now) == shown) *now = stored;
    });
    value = shown;
  }
  void PutBack(Record& record) {
    for (auto& part : putBack_) part(record);
  }

private:
  template <class Place> static void CheckPlace() {
    static_assert(std::is_empty_v<Place>, "A place captures nothing: what it refers to could be replaced.");
  }

  std::vector<std::function<void(Record&)>> putBack_;
};

UnknownContent<VORN::UserInfo> HideUnknown(VORN::UserInfo& info);
// What the card wears of what the content knows.
VORN::List<int64_t> KnownSkinsOf(const VORN::UserCardInfo& card);

}
