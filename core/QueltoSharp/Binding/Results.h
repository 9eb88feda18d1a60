#pragma once

// How a result of the library reads in a message.

#include <algorithm>
#include <string>
#include <type_traits>

#include "base/Enum.h"

namespace QueltoSharp {

// The member's name. A value that is none prints as the names of the members whose bits it holds, "A, B", and
// when they don't make up all of it, as its number.
template <base::NamedEnum E> std::string FlagsText(E value) {
  using Number = std::underlying_type_t<E>;
  if (auto name = base::EnumName(value); !name.empty()) return std::string(name);
  auto members = base::EnumEntries<E>;
  std::sort(members.begin(), members.end(),
            [](auto& a, auto& b) { return Number(a.value) > Number(b.value); });
  auto rest = Number(value);
  std::string text;
  for (auto& member : members) {
    auto bits = Number(member.value);
    if (bits == 0 || (rest & bits) != bits) continue;
    rest -= bits;
    text = std::string(member.name) + (text.empty() ? "" : ", ") + text;
  }
  return rest == 0 && !text.empty() ? text : std::to_string(Number(value));
}

}
