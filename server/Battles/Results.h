#pragma once

#include <map>

#include "core/Master/Stages.h"
#include "server/Battles/BattleRoom.h"
#include "server/Possessions/Possessions.h"
#include "server/Raids/Raids.h"

namespace server {

// What comes of a battle: grade, ranking, experience and rewards for each member, and the raid's progress.
class Results {
public:
  Results(Database& database, Players& players, Possessions& possessions, Raids& raids)
      : database_(database), players_(players), possessions_(possessions), raids_(raids) {}

  // Gives and keeps everything, and returns what each member is to see. Whoever has left gets nothing.
  std::map<int64_t, VORN::BattleResultData> Settle(const BattleRoom& room,
                                                   const VORN::UserSimulationData& outcome);

private:
  // What each member gets out of the end that the battle has taken.
  struct Prize {
    int64_t exp = 0, contribution = 0;
    int64_t rewardGroupId = 0;
    int32_t rewardCount = 0;
  };
  static Prize PrizeOf(const BattleObzekt::Obzekt& row, const VORN::UserSimulationData& outcome);
  // False for whoever has fought it before.
  bool CompleteLesson(int64_t userId);
  VORN::UserRankingInfo GiveExp(const VORN::RoomMember& member, int64_t exp);
  VORN::List<VORN::Ref<VORN::ResultRewardInfo>> GiveRewards(int64_t userId, const Prize& prize);
  // By what the ranking tells the members. Enters in `result` what the boss had before and has now.
  void AdvanceRaid(const BattleRoom& room, const VORN::UserSimulationData& outcome,
                   VORN::BattleResultData& result);

  Database& database_;
  Players& players_;
  Possessions& possessions_;
  Raids& raids_;
};

}
