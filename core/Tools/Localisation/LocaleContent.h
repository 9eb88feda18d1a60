#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace ﾛｹﾞーﾙ {

// The strings of one group, by tag and key.
class LocaleContent {
public:
  using Map = std::map<std::string, std::string, std::less<>>;

  // The first string under a tag and key stays.
  void AddString(std::string_view tag, std::string_view key, std::string str);
  // The key itself when there is no string.
  std::string GetString(std::string_view tag, std::string_view key) const;

  const std::map<std::string, Map, std::less<>>& Strings() const { return strings_; }

private:
  std::map<std::string, Map, std::less<>> strings_;
};

}
