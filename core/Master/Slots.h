#pragma once

#include <array>
#include <cstddef>

#include "base/Members.h"

namespace Vorn {

// Tables spell series out: enemySquadId1, waitTime1, enemySquadId2, waitTime2 and on to 30. Code that walks a
// series asks for it as an array:
//
//   struct Squad { int32_t enemySquadId, waitTime; };
//   Slots<Squad, 30, &Obzekt::enemySquadId1, &Obzekt::waitTime1>(row)
//
// takes both columns and those that follow them at the same distance.

namespace detail {

template <class T> struct ColumnOf;
template <class OwnerType, class ValueType> struct ColumnOf<ValueType OwnerType::*> {
  using Row = OwnerType;
  using Value = ValueType;
};

template <auto First, int Count, int Distance> consteval auto SeriesOf() {
  using Row = typename ColumnOf<decltype(First)>::Row;
  std::array<decltype(First), Count> columns{};
  int at = 0, start = -1, found = 0;
  base::ForEachMember<Row>([&](auto member) {
    if constexpr (std::is_same_v<decltype(member.pointer), decltype(First)>) {
      if (member.pointer == First) start = at;
      if (start >= 0 && found < Count && at == start + found * Distance)
        columns[std::size_t(found++)] = member.pointer;
    }
    ++at;
  });
  if (found != Count) throw "The row has no such series";
  return columns;
}

}

template <class Slot, int Count, auto... Firsts, class Row> std::array<Slot, Count> Slots(const Row& row) {
  std::array<Slot, Count> slots{};
  for (std::size_t i = 0; i < Count; ++i) {
    slots[i] = Slot{row.*detail::SeriesOf<Firsts, Count, sizeof...(Firsts)>()[i]...};
  }
  return slots;
}

}
