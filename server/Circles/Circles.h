#pragma once

// Circles, their members with each one's stamina, and how other players stand to them. Who may change what is
// decided by the handlers (Membership.h).
//
// A circle can be dissolved, and a member put out, between any two look-ups. So whoever needs both gets them
// together, and whoever needs more than one look-up takes them within one Database::Change or Read:
//
//   for (auto& circle : circles.JoinedBy(userId)) Show(*circle.Info, circle.Self->Stamina());

#include <functional>

#include "core/Shared/Services/HeaderService.h"
#include "server/Circles/CircleMember.h"
#include "server/Players/Players.h"
#include "server/World.h"

namespace server {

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

  // Absent for somebody else.
  VORN::Ref<CircleMember> FindMember(int64_t userId) const;
  VORN::CircleRelationStatus StatusOf(int64_t userId) const;
  // For a player who is no member. Of those who have left or were turned down, only the last are kept.
  void SetStatus(int64_t userId, VORN::CircleRelationStatus status);
  std::vector<int64_t> UsersWith(VORN::CircleRelationStatus status) const;
  // A sub-master, else the oldest of the other members, follows the master. Whoever is alone stays it.
  void ReplaceMaster(int64_t masterId);
};

// A circle with the one of its members who asks for it.
struct JoinedCircle : Circle {
  VORN::Ref<CircleMember> Self;
};

class Circles {
public:
  // The home screen has three rows.
  static constexpr std::size_t MaxJoined = 3;
  // A circle that expels by itself loses members who have been away for longer. CircleProfileEdit.txt in
  // content/templates/Prefab/Circle/CirclePrefabs tells players this number.
  static constexpr auto MostAbsence = base::TimeSpan::FromDays(30);

  explicit Circles(World& world) : database_(world.Get<Database>()), players_(world.Get<Players>()) {}

  std::optional<Circle> Find(int64_t circleId) const { return circles_.Find(circleId); }
  // Both throw Refusal: the first when there is no such circle, the second for strangers, too.
  Circle Get(int64_t circleId) const;
  JoinedCircle GetAsMember(int64_t circleId, int64_t userId) const;
  std::optional<int64_t> FindByName(const base::Text& name) const { return names_.Find(name); }
  // In the order of joining.
  std::vector<JoinedCircle> JoinedBy(int64_t userId) const;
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
  // The last to leave dissolves the circle.
  void Leave(int64_t circleId, int64_t userId, VORN::CircleRelationStatus status);
  // Both are called in the change that removes a member or a circle, and may wait for no lock. Whoever keeps
  // something by a circle's id, or by that of one of its members, removes it there. The last member leaves
  // before the circle is dissolved.
  std::vector<std::function<void(int64_t circleId, int64_t userId)>> left;
  std::vector<std::function<void(int64_t circleId)>> dissolved;

  void CheckRoomFor(int64_t userId) const;
  // The player is online. Once a day this also expels the absent members of the player's circles, where the
  // circle's policy says so. A master is never expelled, but one who has deleted the account is followed by
  // another member after MostAbsence: until then it may be called back.
  void NoteVisit(int64_t userId);
  // Whether that player has deleted the account; server/Accounts fills this in.
  std::function<bool(int64_t userId)> hasDeletedAccount = [](int64_t) { return false; };
  // A level needs that many times LevelExp more than the one before. Does nothing for a dissolved circle.
  void AddExp(int64_t circleId, int64_t exp);
  static constexpr int64_t LevelExp = 1000;

  // Refuses when there isn't enough.
  void SpendStamina(int64_t circleId, int64_t userId, int32_t amount);
  // As if it had never been spent. Does nothing for a dissolved circle, or for whoever has left it.
  void RestoreStamina(int64_t circleId, int64_t userId, int32_t amount);
  VORN::List<VORN::Ref<VORN::CircleStaminaInfo>> StaminaOf(int64_t userId) const;
  // The share gachas that go with a member's stamina; server/Gacha fills this in.
  std::function<VORN::List<VORN::Ref<VORN::ShareGachaInfo>>(int64_t circleId, int64_t userId)> shareGachasOf =
      [](int64_t, int64_t) { return VORN::List<VORN::Ref<VORN::ShareGachaInfo>>::Empty(); };

private:
  void ReplaceDeletedMaster(Circle& circle) const;
  // Copies the names and icons of the player's circles into the profile.
  void ShowInProfile(int64_t userId);

  Database& database_;
  Players& players_;
  Shelf<int64_t, Circle> circles_{database_, "circle"};
  Shelf<base::Text, int64_t> names_{database_, "circle name"};
  Shelf<int64_t, VORN::List<int64_t>> joined_{database_, "joined circles"};
  // The player's memberships that have ended and were not followed by another one yet, the last at the end.
  Shelf<int64_t, VORN::List<VORN::Ref<CircleMember>>> former_{database_, "left circles"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

// The calls that only read, and the header, which tells the stamina.
void RegisterCircles(
    Services& services, Circles& circles, const Players& players,
    std::function<bool(int64_t userId)> isOnline = [](int64_t) { return false; });

}
