#pragma once

// Small things that are done to texts and paths.

#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "base/Utf.h"

namespace ツール {

// "String extensions"
struct 文字列拡張 {
  static std::filesystem::path AsFileInfo(std::string_view s) { return s; }
  static std::filesystem::path AsDirectoryInfo(std::string_view s) { return s; }
  // An absolute part begins anew.
  static std::string CombinePath(std::string_view s, std::initializer_list<std::string_view> parts);
  static std::string GetParentPath(std::string_view s) { return std::filesystem::path(s).parent_path(); }
  // After the last slash of either kind.
  static std::string GetFileName(std::string_view s) {
    return std::string(s.substr(s.find_last_of("/\\") + 1));
  }
  static std::string GetFileNameWithoutExtension(std::string_view s);
  static std::string ToLangName(std::string_view s) { return GetFileNameWithoutExtension(s); }
  // With "_" in place of whatever some system refuses in a file's name.
  static std::string ToSafePathName(std::string_view src);
  static std::string Quote(std::string_view s) { return "\"" + std::string(s) + "\""; }
  // What stands between the matches, empty parts included.
  static std::vector<std::string> RegexSplit(const std::string& s, const std::string& pattern);
  // By Unicode's letters.
  static bool EqualsIC(std::string_view s, std::string_view x) {
    return base::ToUpper(s) == base::ToUpper(x);
  }
  static bool ContainsIC(std::string_view s, std::string_view x) {
    return base::ToLower(s).find(base::ToLower(x)) != std::string::npos;
  }
};

}
