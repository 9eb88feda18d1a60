#pragma once

// Enumerations whose names are needed as text: tables, settings and icons spell them out.
//
//   ENUM(UserKind, Player, Tutee, SuperUser = 4)
//
// declares a 32-bit `enum class` and its names in one go; ENUM_OF takes the underlying type as second
// argument. Inside a class use MEMBER_ENUM and MEMBER_ENUM_OF.

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/Macros.h"

namespace base {

template <class E> struct EnumEntry {
  std::string_view name;
  E value;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) { ListEnum(value); };

// The members in the order of their declaration.
template <NamedEnum E> inline constexpr auto EnumEntries = ListEnum(E{});

// The member's name, or an empty text for a number without one.
template <NamedEnum E> constexpr std::string_view EnumName(E value) {
  for (auto& entry : EnumEntries<E>) {
    if (entry.value == value) return entry.name;
  }
  return {};
}

// The member's name, or its number for a value without one.
template <NamedEnum E> std::string EnumText(E value) {
  auto name = EnumName(value);
  return name.empty() ? std::to_string(static_cast<std::underlying_type_t<E>>(value)) : std::string(name);
}

constexpr bool SameLetters(std::string_view a, std::string_view b) {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  if (a.size() != b.size()) return false;
  for (size_t i = 0; i < a.size(); ++i) {
    if (lower(a[i]) != lower(b[i])) return false;
  }
  return true;
}

// The member of that name; tables and settings don't care about the letters' case.
template <NamedEnum E> constexpr std::optional<E> ParseEnum(std::string_view name, bool anyCase = true) {
  for (auto& entry : EnumEntries<E>) {
    if (anyCase ? SameLetters(entry.name, name) : entry.name == name) return entry.value;
  }
  return std::nullopt;
}

// Lets "Name = 4" stand as an expression: the value is taken, the assignment ignored.
template <class E> struct EnumItem {
  E value;
  constexpr explicit EnumItem(E value) : value(value) {}
  constexpr const EnumItem& operator=(auto) const { return *this; }
};

constexpr std::string_view EnumItemName(std::string_view text) {
  return text.substr(0, text.find_first_of(" ="));
}

}

#define ENUM(Name, ...) ENUM_OF(Name, int32_t, __VA_ARGS__)
#define MEMBER_ENUM(Name, ...) MEMBER_ENUM_OF(Name, int32_t, __VA_ARGS__)
#define ENUM_OF(Name, Type, ...) VORN_ENUM([[maybe_unused]], Name, Type, __VA_ARGS__)
#define MEMBER_ENUM_OF(Name, Type, ...) VORN_ENUM(friend, Name, Type, __VA_ARGS__)
#define VORN_ENUM(scope, Name, Type, ...)                                                                    \
  enum class Name : Type { __VA_ARGS__ };                                                                    \
  scope constexpr auto ListEnum(Name) {                                                                      \
    using enum Name;                                                                                         \
    return std::to_array<::base::EnumEntry<Name>>({VORN_EACH_WITH(VORN_ENUM_ITEM, Name, __VA_ARGS__)});      \
  }
#define VORN_ENUM_ITEM(Name, item) {::base::EnumItemName(#item), ((::base::EnumItem<Name>)Name::item).value},

// Bit operators for an enumeration of flags, at the scope where it is declared.
#define ENUM_FLAGS(Name)                                                                                     \
  constexpr Name operator|(Name a, Name b) {                                                                 \
    using U = std::underlying_type_t<Name>;                                                                  \
    return Name(U(a) | U(b));                                                                                \
  }                                                                                                          \
  constexpr Name operator&(Name a, Name b) {                                                                 \
    using U = std::underlying_type_t<Name>;                                                                  \
    return Name(U(a) & U(b));                                                                                \
  }                                                                                                          \
  constexpr Name& operator|=(Name& a, Name b) { return a = a | b; }                                          \
  constexpr bool Has(Name value, Name flag) { return (value & flag) == flag; }
