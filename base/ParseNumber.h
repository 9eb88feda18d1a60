#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace base {

// The number that the whole text is: "12" but not "12a", " 12", "+12" or one that T can't hold.
template <class T> std::optional<T> ParseNumber(std::string_view text) {
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}
