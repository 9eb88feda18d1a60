#pragma once

// The small languages of the tables' text columns.

#include <charconv>
#include <optional>
#include <string_view>

#include "base/Enum.h"

namespace Battle {

// The member of that name, in any letters; another text gives the default.
template <base::NamedEnum E> E ToEnum(std::string_view name, E otherwise = E::None) {
  return base::ParseEnum<E>(name).value_or(otherwise);
}

// A decimal number that fills the whole text.
template <class Int> std::optional<Int> ParseWhole(std::string_view text) {
  Int value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

}
