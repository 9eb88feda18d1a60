#pragma once

#include <filesystem>

#include "core/Battle/Lockstep/Script.h"
#include "tools/battle/Bot.h"
#include "tools/pack/World.h"

namespace battle {

// Who fights. Each has a full deck, evolved as far as the level asks, or the cards that a new player is
// given.
struct Party {
  int members = 3;
  int32_t level = 1;
  bool isNew = false;
  Pace pace = {};
};

// The game's own world, from its texts.
class Content {
public:
  // Throws std::runtime_error that names what is wrong. All tables are in the world that it returns.
  static pack::World Load(const std::filesystem::path& content);
  // A row of the table Battle as the hub might make it: waves drawn from their groups, the boss unhurt.
  static Script Draw(int64_t battleId, const Party& party, uint32_t seed);
  // How many of so many such battles the bots win.
  static int CountWins(int64_t battleId, const Party& party, int tries);

private:
  static inline std::vector<int64_t> firstCards_;
};

}
