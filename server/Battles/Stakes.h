#pragma once

// What members have paid for battles that are not settled yet. Rooms don't outlive the server, so whoever was
// fighting when it ended gets their stamina back at its next start. Whoever had left the battle does not.
//
// A sortie counts as a deed once what it cost is kept for good, so it counts once, and not for who is paid
// back.

#include <map>

#include "server/Battles/BattleRoom.h"
#include "server/Circles/Circles.h"
#include "server/Players/Deeds.h"
#include "server/World.h"

namespace server {

class Stakes {
public:
  explicit Stakes(World& world)
      : database_(world.Get<Database>()), circles_(world.Get<Circles>()), deeds_(world.Get<Deeds>()) {}

  // Refuses when that member could not pay for the battle now.
  void Check(const VORN::BattleInfo& battle, int64_t circleId, int64_t userId) const;
  // From all members or, refusing, from none.
  void Take(const BattleRoom& room);
  // The battle is settled.
  void Keep(const BattleRoom& room);
  // That member has left it.
  void Keep(const BattleRoom& room, int64_t userId);
  // Returns whose battles were broken off, and whether each was the lessons'.
  std::map<int64_t, bool> GiveAllBack();

private:
  struct Stake {
    base::Text RoomId;
    int64_t UserId = 0, CircleId = 0;
    int32_t Stamina = 0;
    FIELDS(RoomId, UserId, CircleId, Stamina)
  };
  using Open = VORN::List<VORN::Ref<Stake>>;
  void Change(const std::function<void(Open&)>& work);
  void KeepThose(const std::function<bool(const Stake&)>& isKept);

  Database& database_;
  Circles& circles_;
  Deeds& deeds_;
  // All in one record, since nobody knows the rooms after a start.
  Shelf<base::Text, Open> stakes_{database_, "battle stakes"};
};

}
