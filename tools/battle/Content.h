#pragma once

#include <filesystem>

#include "tools/battle/Script.h"

namespace battle {

// The game's own world, from the texts of its tables.
class Content {
public:
  // Throws std::runtime_error that names what is wrong.
  static void Load(const std::filesystem::path& tables);
  // A battle that the hub might make: waves drawn from their groups, members with a deck of either range.
  static Script Draw(int64_t operation, int64_t difficulty, int members, int32_t level, uint32_t seed);
};

}
