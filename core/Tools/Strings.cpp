#include "core/Tools/Strings.h"

#include <regex>

namespace ツール {

std::string 文字列拡張::CombinePath(std::string_view s, std::initializer_list<std::string_view> parts) {
  std::filesystem::path path(s);
  for (auto part : parts) {
    if (!part.empty()) path /= part;
  }
  return path;
}

std::string 文字列拡張::GetFileNameWithoutExtension(std::string_view s) {
  auto name = GetFileName(s);
  return name.substr(0, name.rfind('.'));
}

std::string 文字列拡張::ToSafePathName(std::string_view src) {
  // Single characters; the names of devices, alone or with whatever extension; a dot at the end. A line feed
  // may follow the end.
  static const std::regex unsafe(R"([\x00-\x1f<>:" /\\|?*]|)"
                                 R"(^(CON|PRN|AUX|NUL|COM[0-9]|LPT[0-9]|CLOCK\$)(\.|(?=\n?$))|\.(?=\n?$))");
  return std::regex_replace(std::string(src), unsafe, "_");
}

std::vector<std::string> 文字列拡張::RegexSplit(const std::string& s, const std::string& pattern) {
  std::regex regex(pattern);
  std::vector<std::string> parts;
  auto rest = s.begin();
  for (std::sregex_iterator match(s.begin(), s.end(), regex), end; match != end; ++match) {
    parts.emplace_back(rest, (*match)[0].first);
    rest = (*match)[0].second;
  }
  parts.emplace_back(rest, s.end());
  return parts;
}

}
