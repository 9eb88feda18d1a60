/*
 * Turns a cue's number into its file name, so the order of the enum's entries decides which file
 * is heard.
 */
#include "client/Sound/SoundId.h"

#include <fmt/format.h>

namespace Vorn {

std::string SoundUtility::FindNameById(SoundId id) {
  constexpr const char* music[] = {"16401001", "16401002", "16401009", "16401010", "16401011",
                                   "16401012", "16401024", "16401025", "16401026"};
  auto number = int32_t(id);
  if (number < 0 || number > int32_t(SoundId::SE_Gacha_ReceiveMessage)) return "";
  if (number < 9) return music[number];
  // Two runs of effects: 9 gives 17401001, 38 gives 17401030, and 39 begins the second run with
  // 17402001.
  return number < 39 ? fmt::format("174010{:02}", number - 8) : fmt::format("174020{:02}", number - 38);
}

}
