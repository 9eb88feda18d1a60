#pragma once

// What players do to circles, with their rights checked. The master edits the profile and gives roles. Master
// and sub-masters decide on applications, invite and ban, and may expel whoever ranks below them.

#include "server/Circles/Circles.h"

namespace server {

class Chat;
class Deeds;

class Membership {
public:
  // The role screen has so many rows.
  static constexpr int MaxSubMasters = 3;

  explicit Membership(World& world);

  VORN::Ref<VORN::CircleInfo> Establish(int64_t userId, const base::Text& name);
  // Joins at once where no approval is needed.
  VORN::CircleApplyResult Apply(int64_t userId, int64_t circleId);
  // Makes an applicant or an invited player a member; refuses one who has not that status. `deciderId` is the
  // invited player, or a leader of the circle.
  JoinedCircle Admit(int64_t deciderId, int64_t circleId, int64_t userId, VORN::CircleRelationStatus status);
  // Gives a player who is no member another status, by the same rules.
  VORN::Ref<VORN::CircleInfo> Move(int64_t deciderId, int64_t circleId, int64_t userId,
                                   VORN::CircleRelationStatus from, VORN::CircleRelationStatus to);
  VORN::Ref<VORN::CircleInfo> Invite(int64_t userId, int64_t circleId, int64_t targetId);
  // With the status Baned the target need not be a member.
  VORN::Ref<VORN::CircleInfo> Expel(int64_t userId, int64_t circleId, int64_t targetId,
                                    VORN::CircleRelationStatus status);
  VORN::Ref<VORN::CircleInfo> Withdraw(int64_t userId, int64_t circleId);
  // A new master makes the old one a member; None takes a role away.
  VORN::CircleMemberInfo Elevate(int64_t userId, int64_t circleId, int64_t targetId,
                                 VORN::MemberHierarchy hierarchy);

  // Of the circles that the player is the master of.
  int32_t CountApplications(int64_t userId) const;

private:
  void Join(int64_t circleId, int64_t userId);
  // Not within a change: the chat's lock comes before the database's.
  void Greet(int64_t circleId, int64_t userId);

  Database& database_;
  const Players& players_;
  Circles& circles_;
  Deeds& deeds_;
  Chat& chat_;
};

class CircleTags {
public:
  static constexpr std::size_t MaxTags = 3;

  explicit CircleTags(World& world) : database_(world.Get<Database>()) {}

  // Screens show a "#" before each tag, so many type it too.
  static std::string_view WithoutSign(std::string_view typed);

  // Within a change of that circle. A tag has the same id at every circle, its entry an id of its own.
  void Add(VORN::CircleInfo& circle, const base::Text& name);
  void Rename(VORN::CircleInfo& circle, int64_t entryId, const base::Text& name);
  void Remove(VORN::CircleInfo& circle, int64_t entryId) const;

private:
  // Refuses an invalid name, and one that another entry of the circle has.
  VORN::HashTagInfo TagFor(const VORN::CircleInfo& circle, const base::Text& name, int64_t entryId);
  int64_t NextId();

  Database& database_;
  Shelf<base::Text, int64_t> tagIds_{database_, "hash tag"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

// Refuses a player who ranks below `least`, which is Master or SubMaster.
void CheckRole(const Circle& circle, int64_t userId, VORN::MemberHierarchy least);

void RegisterMembership(World& world);
void RegisterCircleProfiles(World& world);
// Fills a server that has no circle yet with those of content/server/Circles.txt. Every subject must have
// been registered, so that the inhabitants get what every new player gets.
void PopulateCircles(World& world);

}
