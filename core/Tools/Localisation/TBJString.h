#pragma once

// A text that is either plain or put together from the language's named strings. The format's pieces are
// separated by tabs; one that begins with a backslash names a string:
//
//   "Welcome to \t\\shop\t!"
//
// The result is kept until the language changes.

#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "base/Enum.h"
#include "base/Text.h"
#include "core/Tools/Strings.h"

namespace ﾛｹﾞーﾙ {

class TBJString {
public:
  // The plain text. It is looked up when the format is empty, and taken as it is when that is absent.
  base::Text FallbackValue;
  base::Text Format;
  // The result and the language that it was made for.
  mutable base::Text FormattedValue;
  mutable base::Text Locale;

  TBJString() = default;
  explicit TBJString(base::Text val) : FallbackValue(std::move(val)) {}

  base::Text Value() const;
  operator base::Text() const { return Value(); }

  // The member that the text names, in any letter case. Throws std::invalid_argument when there is none.
  template <base::NamedEnum T> T ToEnum() const {
    auto value = Value();
    if (auto* entry = Find<T>(value)) return entry->value;
    FailEnum(typeid(T), value);
  }
  // The same with a default in place of a failure.
  template <base::NamedEnum T> T ToEnum(T def, std::string_view debugText) const {
    auto value = Value();
    if (auto* entry = Find<T>(value)) return entry->value;
    ReportEnum(typeid(T), value, debugText);
    return def;
  }

private:
  // Of names that differ in case alone, the one with the smallest value.
  template <class T> static const base::EnumEntry<T>* Find(std::string_view name) {
    using Number = std::make_unsigned_t<std::underlying_type_t<T>>;
    const base::EnumEntry<T>* found = nullptr;
    for (auto& entry : base::EnumEntries<T>) {
      if (!ツール::文字列拡張::EqualsIC(entry.name, name)) continue;
      if (!found || Number(entry.value) < Number(found->value)) found = &entry;
    }
    return found;
  }
  [[noreturn]] static void FailEnum(const std::type_info& type, std::string_view value);
  static void ReportEnum(const std::type_info& type, std::string_view value, std::string_view debugText);
};

}
