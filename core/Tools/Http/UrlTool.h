#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace ツール {

struct UrlTool {
  // One slash between both; a blank path changes nothing. Throws std::invalid_argument for a blank origin.
  static std::string Combine(std::string_view origin, std::string_view path);
  // One part after the other.
  static std::string Combine(std::string_view origin, std::initializer_list<std::string_view> gachas);
};

}
