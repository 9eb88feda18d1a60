#pragma once

// How a circle's raid stands. In a season all circles walk the same stages: the members wear one down, then
// fight its boss a limited number of times. Who fails there has to wear down a part of the stage once more.
// The last stage begins again when its boss is beaten, so there is always something to fight. A stage that
// has left the content is replaced by the first.

#include <functional>

#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "server/Circles/Circles.h"
#include "server/Raids/Seasons.h"
#include "server/World.h"

namespace server {

struct Raid {
  int64_t SeasonId = 0;
  // 0 between seasons.
  int64_t StageId = 0;
  int64_t Progress = 0;
  bool IsBossFight = false;
  int64_t BossHp = 0;
  int32_t ChallengeCount = 0;
  // By user id, of this season.
  VORN::Dictionary<int64_t, int64_t> Contributions;
  FIELDS(SeasonId, StageId, Progress, IsBossFight, BossHp, ChallengeCount, Contributions)
};

class Raids {
public:
  explicit Raids(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()), circles_(world.Get<Circles>()),
        seasons_(world.Get<Seasons>()) {}

  Raid Get(int64_t circleId) const;
  VORN::CircleRaidInfo InfoOf(int64_t circleId) const;
  // What may be fought now, easiest first.
  VORN::List<VORN::Ref<VORN::BattleInfo>> BattlesOf(int64_t circleId) const;
  // What the raid counts the boss of that battle down from, whatever the difficulty; 0 for other battles.
  static int64_t BossMaxHp(const VORN::BattleInfo& battle);
  // Called at the end of each battle, in the change that keeps it, with what the members have contributed
  // together.
  std::vector<std::function<void(int64_t circleId, const VORN::BattleInfo& battle, int64_t contribution)>>
      fought;

  // Takes in the end of a battle. The contributions count for the battle's season. The stage advances only if
  // the battle still fits it.
  void Finish(int64_t circleId, const VORN::BattleInfo& battle, bool isWin, int64_t bossDamage,
              const VORN::Dictionary<int64_t, int64_t>& contributions);
  // The circle has been dissolved.
  void Forget(int64_t circleId) { raids_.Remove(circleId); }

private:
  Database& database_;
  const Players& players_;
  const Circles& circles_;
  Seasons& seasons_;
  Shelf<int64_t, Raid> raids_{database_, "raid"};
};

}
