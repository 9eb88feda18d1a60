#pragma once

// A whole room plays one battle over bad connections: members with their own frame rates, delays, stalls and
// lost connections, all in one program and one thread. Whatever happens, they must see the same battle.

#include <memory>
#include <string>

#include "core/Battle/Lockstep/StandIn.h"
#include "tools/battle/Bot.h"
#include "tools/battle/SimulatedHub.h"

namespace battle {

class Room {
public:
  // A room id, its members with their decks, and the hub's data; the members' own ids and scenes are filled
  // in. The same seed brings the same delays and the same play.
  Room(const BattleStart& start, uint32_t seed);

  ~Room();

  // Plays to the end. What went wrong, or an empty text.
  std::string Play();

private:
  class Client;
  // The program's clock moves only with the battle.
  class Standstill {
  public:
    Standstill();
    ~Standstill();

  private:
    double speed_;
  };

  std::string Run();
  std::string Compare() const;
  // The value in which the first client and another one differ.
  std::string Cause(int64_t tick, std::size_t other) const;

  Standstill standstill_;
  BattleStart start_;
  uint32_t seed_;
  SimulatedHub hub_;
  std::vector<std::unique_ptr<Client>> clients_;
};

}
