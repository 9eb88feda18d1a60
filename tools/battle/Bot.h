#pragma once

#include <random>

#include "core/Battle/BattleData.h"

namespace battle {

using namespace Battle;

// How many seconds a player reads before the first command, and thinks after each. Bots need none.
struct Pace {
  int32_t first = 0, next = 0;
};

// Plays for one member. A sensible bot summons where most enemies come by and, among such zones, where it
// scores; it uses its skills when they strike somebody and calls back who is nearly down. A wild one tries
// anything, sense or not.
class Bot {
public:
  Bot(int64_t memberId, uint32_t seed, bool isWild = false)
      : memberId_(memberId), random_(seed), isWild_(isWild) {}

  // What the member does now; asked a few times a second.
  std::optional<入力> Play(const BattleData& battle);
  int64_t MemberId() const { return memberId_; }

  // The tick before which it isn't asked.
  int64_t restsUntil = 0;

private:
  std::optional<入力> PlayWildly(const BattleData& battle);
  std::optional<入力> Summon(const BattleData& battle, const Unit& unit);
  int32_t Below(int32_t limit) { return int32_t(random_() % uint32_t(std::max(limit, 1))); }

  int64_t memberId_;
  std::mt19937 random_;
  bool isWild_;
};

}
