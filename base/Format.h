#pragma once

// The formats that texts and tables of the game are written in: "{0:N0}", "{0:000}", "{0:yyyy/MM/dd HH:mm}",
// "{1}". Numbers and dates look as they do on a Japanese device. The format is the program's own text; one
// that came from outside goes through FormatLoosely, which prints what it can't fill as it stands.

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "base/Enum.h"
#include "base/Text.h"
#include "base/Time.h"

namespace base {

class Argument {
public:
  using Value = std::variant<std::nullptr_t, bool, int64_t, uint64_t, float, double, std::string, DateTime,
                             DateTimeOffset, TimeSpan>;

  Argument(std::nullptr_t) {}
  template <class T> Argument(const T& value) {
    if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, double>) {
      value_ = value;
    } else if constexpr (std::is_same_v<T, char>) {
      value_ = std::string(1, value);
    } else if constexpr (NamedEnum<T>) {
      value_ = EnumText(value);
    } else if constexpr (std::is_integral_v<T>) {
      if constexpr (std::is_signed_v<T>) {
        value_ = int64_t(value);
      } else {
        value_ = uint64_t(value);
      }
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
      value_ = std::string(std::string_view(value));
    } else {
      value_ = value;
    }
  }
  const Value& Get() const { return value_; }

private:
  Value value_ = nullptr;
};

// One value by one format: "N0", "#,0.0", "D3", "P1", "g", "yyyy/MM/dd", or none. Throws
// std::invalid_argument for a format that the value doesn't know.
std::string ToText(const Argument& value, std::string_view format = {});

std::string FormatList(std::string_view format, const std::vector<Argument>& arguments);
std::string FormatLooselyList(std::string_view format, const std::vector<Argument>& arguments);

// Throws std::invalid_argument for a stray brace or a number without an argument.
template <class... Args> std::string Format(std::string_view format, const Args&... args) {
  return FormatList(format, {Argument(args)...});
}
template <class... Args> std::string FormatLoosely(std::string_view format, const Args&... args) {
  return FormatLooselyList(format, {Argument(args)...});
}

}
