#pragma once

#include <charconv>
#include <concepts>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace base {

// The number that the whole text is: "12" but not "12a", " 12", "+12" or one that T can't hold. `base` may be
// 16, for "ff".
template <class T> std::optional<T> ParseNumber(std::string_view text, std::same_as<int> auto... base) {
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base...);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// The same, but throws std::invalid_argument for another text.
template <class T> T RequireNumber(std::string_view text) {
  auto number = ParseNumber<T>(text);
  constexpr const char* expected = std::is_integral_v<T> ? "a whole number" : "a number";
  if (!number) throw std::invalid_argument(expected + (" expected, not \"" + std::string(text) + '"'));
  return *number;
}

}
