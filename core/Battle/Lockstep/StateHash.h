#pragma once

// Two clients of a room must agree in every tick. The hash tells whether they do; the list of all values
// tells where they first did not.

#include <cstdint>
#include <string>
#include <vector>

namespace Battle {

class BattleData;

// One value of the state: "unit 3", "Hp", its bits.
struct StateValue {
  std::string owner;
  std::string_view field;
  int64_t value;
  bool operator==(const StateValue&) const = default;
};

uint64_t StateHash(const BattleData& battle);
std::vector<StateValue> StateOf(const BattleData& battle);
// The first value in which they differ, or an empty text.
std::string FirstDifference(const std::vector<StateValue>& a, const std::vector<StateValue>& b);

}
