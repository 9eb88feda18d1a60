#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <utility>

#include "base/Members.h"
#include "base/Text.h"
#include "core/Tools/Strings.h"

namespace ﾛｹﾞーﾙ {

// What a language's folder says about itself, in section "Locale" of its index file.
struct LocaleFolderIndex {
  base::Text Alias;
  base::Text DisplayName;
  FIELDS(Alias, DisplayName)
};

// "Language data": a language that the player can choose. It is told by its name, in any letter case.
struct 言語データ {
  base::Text Name;
  base::Text DisplayName;
  base::Text Path;

  言語データ() = default;
  言語データ(base::Text name, base::Text path)
      : Name(std::move(name)), DisplayName(Name), Path(std::move(path)) {}

  std::size_t GetHashCode() const { return std::hash<std::string>()(base::ToUpper(Name)); }
  friend bool operator==(const 言語データ& a, const 言語データ& b) {
    return ツール::文字列拡張::EqualsIC(a.Name, b.Name);
  }
};

}
