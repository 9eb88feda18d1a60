#pragma once

#include <string>
#include <string_view>

#include "client/Api/Circles/CircleUtility.h"

namespace Vorn {

// What a row says of a player: the introduction's first line, or that there is none.
inline std::string IntroductionLine(const std::string& introduction, std::size_t letters) {
  return introduction.empty() ? "自己紹介はまだありません" : CircleUtility::Shortened(introduction, letters);
}

// So that lines don't break at blanks.
inline std::string WithNoBreakSpaces(std::string_view text) {
  std::string result;
  for (char letter : text) result += letter == ' ' ? "\u00A0" : std::string(1, letter);
  return result;
}

}
