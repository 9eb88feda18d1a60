#pragma once

// Circles, their members with each one's stamina, and how other players stand to them. Who may change what is
// decided by the handlers (CircleService.h).

#include <functional>

#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/HeaderService.h"
#include "server/Players/Players.h"
#include "server/World.h"

namespace server {

struct CircleMember {
  int64_t UserId = 0;
  VORN::MemberHierarchy Hierarchy = {};
  // When the stamina is full again. One point comes back at a time, so this also tells how much there is now.
  VORN::DateTime FullRecoverAt;
  std::optional<VORN::DateTime> LastUseStaminaAt;
  // Points that were bought beyond those that come back by themselves; they are spent first.
  int32_t Surplus = 0;
  // When the member was last online, to within a day. Absent in what was stored before this was kept.
  std::optional<VORN::DateTime> VisitedAt;
  FIELDS(UserId, Hierarchy, FullRecoverAt, LastUseStaminaAt, Surplus, VisitedAt)

  static constexpr int32_t MostStamina = 99;

  int32_t Stamina() const;
  // Refuses when there isn't so much.
  void CheckStamina(int32_t amount) const;
  // What would pass MostStamina is lost.
  void AddStamina(int32_t amount);
};

// How somebody who is no member stands to a circle: applicant, invited, banned, former member.
struct CircleContact {
  int64_t UserId = 0;
  VORN::CircleRelationStatus Status = {};
  FIELDS(UserId, Status)
};

struct Circle {
  VORN::Ref<VORN::CircleInfo> Info;
  VORN::List<VORN::Ref<CircleMember>> Members;
  VORN::List<VORN::Ref<CircleContact>> Contacts;
  FIELDS(Info, Members, Contacts)

  // Null for somebody else.
  CircleMember* FindMember(int64_t userId) const;
  VORN::CircleRelationStatus StatusOf(int64_t userId) const;
  // For a player who is no member.
  void SetStatus(int64_t userId, VORN::CircleRelationStatus status);
  std::vector<int64_t> UsersWith(VORN::CircleRelationStatus status) const;
};

class Circles {
public:
  // The home screen has three rows.
  static constexpr std::size_t MaxJoined = 3;
  // A circle that expels by itself loses members who have been away for longer.
  static constexpr auto MostAbsence = base::TimeSpan::FromDays(30);

  explicit Circles(World& world) : Circles(world.Get<Database>(), world.Get<Players>()) {}
  Circles(Database& database, Players& players) : database_(database), players_(players) {}

  // Both throw Refusal: the first when there is no such circle, the second for strangers, too.
  Circle Get(int64_t circleId) const;
  Circle GetAsMember(int64_t circleId, int64_t userId) const;
  std::optional<int64_t> FindByName(const base::Text& name) const { return names_.Find(name); }
  // In the order of joining.
  VORN::List<int64_t> JoinedBy(int64_t userId) const;
  // Those that have not been dissolved, the oldest first.
  std::vector<Circle> All() const;

  // Changes one circle and returns its record as changed. `work` may refuse.
  VORN::Ref<VORN::CircleInfo> Change(int64_t circleId, const std::function<void(Circle&)>& work);

  // The founder becomes the master; 0 for a circle of the game itself.
  int64_t Found(const base::Text& name, VORN::CircleType type, int64_t founderId);
  // Refuses when the circle is full, or the player has enough circles. Whoever is in it already stays what
  // they are. Whoever has left another circle brings the stamina that they had there: nobody gets more by
  // changing circles, or by founding them, than by staying.
  void Join(int64_t circleId, int64_t userId, VORN::MemberHierarchy hierarchy);
  // Joins the newcomers' circle, which is founded if need be.
  void Welcome(int64_t userId);
  // A master is followed by a sub-master, else by the oldest member. The last to leave dissolves the circle.
  void Leave(int64_t circleId, int64_t userId, VORN::CircleRelationStatus status);
  void CheckRoomFor(int64_t userId) const;
  // The player is online. Once a day this also expels the absent members of the player's circles, where the
  // circle's policy says so. A master is never expelled.
  void NoteVisit(int64_t userId);
  // A level needs that many times LevelExp more than the one before. Does nothing for a dissolved circle.
  void AddExp(int64_t circleId, int64_t exp);
  static constexpr int64_t LevelExp = 1000;

  // Refuses when there isn't enough.
  void SpendStamina(int64_t circleId, int64_t userId, int32_t amount);
  // As if it had never been spent.
  void RestoreStamina(int64_t circleId, int64_t userId, int32_t amount);
  VORN::List<VORN::Ref<VORN::CircleStaminaInfo>> StaminaOf(int64_t userId) const;
  // The share gachas that go with a member's stamina; server/Gacha fills this in.
  std::function<VORN::List<VORN::Ref<VORN::ShareGachaInfo>>(int64_t circleId, int64_t userId)> shareGachasOf =
      [](int64_t, int64_t) { return VORN::List<VORN::Ref<VORN::ShareGachaInfo>>::Empty(); };

private:
  // Copies the names and icons of the player's circles into the profile.
  void ShowInProfile(int64_t userId);

  Database& database_;
  Players& players_;
  Shelf<int64_t, Circle> circles_{database_, "circle"};
  Shelf<base::Text, int64_t> names_{database_, "circle name"};
  Shelf<int64_t, VORN::List<int64_t>> joined_{database_, "joined circles"};
  // The player's memberships that have ended and were not followed by another one yet, the last at the end.
  Shelf<int64_t, VORN::List<VORN::Ref<CircleMember>>> left_{database_, "left circles"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

// The calls that only read, and the header, which tells the stamina.
void RegisterCircles(
    Services& services, Circles& circles, const Players& players,
    std::function<bool(int64_t userId)> isOnline = [](int64_t) { return false; });

}
