#pragma once

#include <vector>

#include "client/Api/Raids/EntryPlayerDatum.h"

namespace Vorn {

ENUM(RaidDifficulty, Easy, Normal, Hard, Vulcrest)

// The bridge data of the lobby, "CircleRaidStanby".
struct RaidStanbyDatum {
  base::Text stageName = "";
  Vorn::RaidDifficulty RaidDifficulty = {};
  int32_t recommendLevel = 0;
  // The room's members when the lobby was opened.
  std::vector<EntryPlayerDatum> entryPlayers;
  int64_t OperationId = 0;
  bool isBoss = false;
  // The player helps another circle, and can't invite anybody there.
  bool isOutside = false;
};

}
