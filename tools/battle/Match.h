#pragma once

#include "core/Battle/Lockstep/Script.h"
#include "core/Battle/Lockstep/StandIn.h"
#include "tools/battle/Bot.h"

namespace battle {

// Plays a battle as fast as it goes, without a hub: every command is applied in the tick that it names.
class Match : public StandIn {
public:
  explicit Match(const Script& script, Pace pace = {});

  // Plays the script; with bots they do the rest, and the script grows by what they do. False when the tables
  // don't make a battle.
  bool Play(bool withBots);
  // Outcome, score and hash, a line for each member.
  std::string Report() const;
  bool IsWon() const { return isWon_; }

  Script script;

private:
  void Act(std::vector<Bot>& bots, std::size_t& next);

  const Pace pace_;
  std::string report_;
  bool isWon_ = false;
};

}
