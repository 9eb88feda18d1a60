#pragma once

#include <string>
#include <string_view>

namespace Vorn {

// The stamps that stand for a like and for a call for help.
inline constexpr int64_t LikeStampId = 1104000222, HelpStampId = 1104000223;

// So that lines don't break at blanks.
inline std::string WithNoBreakSpaces(std::string_view text) {
  std::string result;
  for (char letter : text) result += letter == ' ' ? "\u00A0" : std::string(1, letter);
  return result;
}

}
