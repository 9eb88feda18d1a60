#pragma once

// The usual short list: child i of a parent shows entry i, surplus children are hidden, and missing ones are
// made.
//
//   ShowEntries<MemberRow>(*content, members, [](MemberRow& row, auto& member) { row.Setup(member); });
//   ShowEntries(*content, *rowTemplate, rewards, [](MultiIcon& icon, auto& reward, std::size_t index) { … });
//   ShowEntries<FriendRow>(*content, friends, &FriendInfo::UserCode, [](FriendRow& row, auto& info) { … });
//
// The third form names what tells the entries apart where it isn't their Id: a row that gets another one than
// it had takes no press for a moment (ShownEntry.h).
//
// New children are copies of `prototype`, or of the first child that is a T. Children that are no T, such as
// a heading, are left alone. A row is shown before it is filled, and may have shown another entry before.

#include <functional>
#include <iterator>
#include <vector>

#include "client/Ui/ShownEntry.h"

namespace Vorn {

// Shows `count` children that are a T and returns them. T may be engine::Object.
template <class T>
std::vector<T*> ShowChildren(engine::Object& parent, std::size_t count, T* prototype = nullptr) {
  constexpr bool isObject = std::is_same_v<T, engine::Object>;
  auto rowOf = [](engine::Object& object) -> T* {
    if constexpr (isObject)
      return &object;
    else
      return object.Get<T>();
  };
  auto objectOf = [](T& row) -> engine::Object& {
    if constexpr (isObject)
      return row;
    else
      return row.Owner();
  };
  std::vector<T*> rows;
  for (engine::Object* child : parent.Children()) {
    if (T* row = rowOf(*child)) rows.push_back(row);
  }
  if (!prototype && !rows.empty()) prototype = rows.front();
  if (!prototype && count > 0) throw std::logic_error(parent.Name() + " has no row to copy");
  while (rows.size() < count) rows.push_back(rowOf(objectOf(*prototype).Copy(&parent)));
  for (std::size_t i = 0; i < rows.size(); ++i) objectOf(*rows[i]).SetActive(i < count);
  rows.resize(count);
  return rows;
}

// Calls fill(row, entry), or fill(row, entry, index), for each row, which knows its entry by key(entry).
template <class T, class Entries, class Key, class Fill>
void FillRows(const std::vector<T*>& rows, const Entries& entries, const Key& key, const Fill& fill) {
  std::size_t index = 0;
  for (auto&& entry : entries) {
    T& row = *rows[index];
    ShownEntry::Set(row.Owner(), std::invoke(key, entry));
    if constexpr (requires { fill(row, entry, index); }) {
      fill(row, entry, index);
    } else {
      fill(row, entry);
    }
    ++index;
  }
}

template <class T, class Entries, class Key, class Fill>
void ShowEntries(engine::Object& parent, const Entries& entries, const Key& key, const Fill& fill) {
  FillRows(ShowChildren<T>(parent, std::size(entries)), entries, key, fill);
}

template <class T, class Entries, class Fill>
void ShowEntries(engine::Object& parent, const Entries& entries, const Fill& fill) {
  ShowEntries<T>(parent, entries, std::identity(), fill);
}

template <class T, class Entries, class Key, class Fill>
void ShowEntries(engine::Object& parent, T& prototype, const Entries& entries, const Key& key,
                 const Fill& fill) {
  FillRows(ShowChildren(parent, std::size(entries), &prototype), entries, key, fill);
}

template <class T, class Entries, class Fill>
void ShowEntries(engine::Object& parent, T& prototype, const Entries& entries, const Fill& fill) {
  ShowEntries(parent, prototype, entries, std::identity(), fill);
}

}
