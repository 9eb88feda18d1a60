#pragma once

// Circles, their members, and what each member's stamina in them is. Every new player joins the newcomers'
// circle, so that there is somebody to talk to and to fight with from the first day.

#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/HeaderService.h"
#include "server/Players/Players.h"
#include "server/World.h"

namespace server {

struct CircleMember {
  int64_t UserId = 0;
  VORN::MemberHierarchy Hierarchy = {};
  // Stamina comes back one by one until then, so this moment tells how much there is.
  VORN::DateTime FullRecoverAt;
  std::optional<VORN::DateTime> LastUseStaminaAt;
  FIELDS(UserId, Hierarchy, FullRecoverAt, LastUseStaminaAt)

  int32_t Stamina() const;
  // Refuses when there isn't so much.
  void CheckStamina(int32_t amount) const;
};

struct Circle {
  VORN::Ref<VORN::CircleInfo> Info;
  VORN::List<VORN::Ref<CircleMember>> Members;
  FIELDS(Info, Members)

  // Null for somebody else.
  CircleMember* FindMember(int64_t userId) const;
};

class Circles {
public:
  explicit Circles(World& world) : Circles(world.Get<Database>(), world.Get<Players>()) {}
  Circles(Database& database, const Players& players) : database_(database), players_(players) {}

  // Both throw Refusal: the first when there is no such circle, the second for strangers, too.
  Circle Get(int64_t circleId) const;
  Circle GetAsMember(int64_t circleId, int64_t userId) const;
  std::optional<int64_t> FindByName(const base::Text& name) const { return names_.Find(name); }
  // In the order of joining.
  VORN::List<int64_t> JoinedBy(int64_t userId) const;

  // The founder becomes the master; 0 for a circle of the game itself.
  int64_t Found(const base::Text& name, VORN::CircleType type, int64_t founderId) const;
  // Refuses when the circle is full. Whoever is in it already stays what they are.
  void Join(int64_t circleId, int64_t userId, VORN::MemberHierarchy hierarchy) const;
  void Welcome(int64_t userId) const;

  // Refuses when there isn't enough.
  void SpendStamina(int64_t circleId, int64_t userId, int32_t amount) const;
  // As if it had never been spent.
  void RestoreStamina(int64_t circleId, int64_t userId, int32_t amount) const;
  VORN::List<VORN::Ref<VORN::CircleStaminaInfo>> StaminaOf(int64_t userId) const;

private:
  Database& database_;
  const Players& players_;
  Shelf<int64_t, Circle> circles_{database_, "circle"};
  Shelf<base::Text, int64_t> names_{database_, "circle name"};
  Shelf<int64_t, VORN::List<int64_t>> joined_{database_, "joined circles"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

// The header, too, for it tells the stamina.
void RegisterCircles(Services& services, const Circles& circles, const Players& players);

}
