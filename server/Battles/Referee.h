#pragma once

// The server's own copy of a battle. It is built from what the members build theirs from and gets the same
// commands, so it sees what every honest device sees; what it comes to is the battle's outcome, whatever
// anybody reports.
//
// It plays as far as members are let play and no further. No later command falls into those ticks
// (BattleTimer::CommandLead), so each tick is played once, and a look costs only the ticks since the last.

#include "core/Battle/Lockstep/Script.h"
#include "core/Battle/Lockstep/StandIn.h"
#include "core/Shared/Hubs/BattleCommand.h"

namespace server {

class Referee : private Battle::StandIn {
public:
  // Refuses when the tables don't make a battle of it.
  explicit Referee(Battle::BattleStart start);

  // Before the start. What the first wave's boss has when it is unhurt, at this difficulty; 0 without one.
  int32_t BossMaxHp() const { return battle->BossHpMax(); }
  void SetBossHp(int64_t hp);

  void Start(base::DateTime startTime, const VORN::BattleData& data);
  // Some conditions are checked by the screen only, which a manipulated client may leave out. Lowers a
  // summon's score type to that of its zone; false for a skill that the screen would not have offered, and
  // for a command that was sent before the wave ended and comes after that.
  bool Vet(const VORN::Ref<VORN::BattleCommandBase>& command);
  // The time of the first tick in which a new command would be applied.
  base::DateTime EarliestTime() const;
  // A command with its number and time.
  void Receive(const VORN::Ref<VORN::BattleCommandBase>& command);
  // Plays what that answer lets a member play. Absent while the battle goes on.
  VORN::Ref<VORN::UserSimulationData> Play(const VORN::ProgressData& progress);
  // The battle so far, with everything that was done in it.
  Battle::Script Record() const;

private:
  // How it began.
  Battle::Script script_;
};

}
