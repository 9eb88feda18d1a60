#pragma once

#include <map>

#include "server/Battles/BattleRoom.h"
#include "server/Battles/Raids.h"
#include "server/Possessions/Possessions.h"

namespace server {

// What comes of a battle: grade, ranking, experience and rewards for each member, and the raid's progress.
class Results {
public:
  Results(Database& database, const Players& players, const Possessions& possessions, const Raids& raids)
      : database_(database), players_(players), possessions_(possessions), raids_(raids) {}

  // Gives and keeps everything, and returns what each member is to see.
  std::map<int64_t, VORN::BattleResultData> Settle(const BattleRoom& room,
                                                   const VORN::UserSimulationData& summary) const;

private:
  Database& database_;
  const Players& players_;
  const Possessions& possessions_;
  const Raids& raids_;
};

}
