#pragma once

// The battle's end of the hub: what players do becomes commands, and the commands that the hub sends to every
// member become inputs that wait for their tick.

#include "core/Battle/Lockstep/Inputs.h"
#include "core/Shared/Hubs/BattleCommand.h"
#include "core/Shared/Hubs/RoomInfo.h"

namespace Battle {

class BattleData;

class CommandRelay {
public:
  // The command of a player's input; absent for one that is not shared. The scripted members of the tutorial
  // send in their own name.
  static VORN::Ref<VORN::BattleCommandBase> ToCommand(const 入力& input, int64_t selfId, bool isTuto);

  // Both are dropped while there is no battle.
  static void OnBattleStart(BattleData* battle, base::DateTime startTime, const VORN::BattleData& data);
  // Commands that were sent again after a reconnection are dropped too.
  static void ReceiveBattleCommand(BattleData* battle, const VORN::Ref<VORN::BattleCommandBase>& command);
  // The line that the command log shows.
  static std::string LogLine(const VORN::BattleCommandBase& command);

  // The member's place among all by their ids, or -1: it gives the colours.
  static int32_t GetMemberNo(const base::Dictionary<int64_t, VORN::Ref<VORN::RoomMember>>& members,
                             int64_t userId);
};

}
