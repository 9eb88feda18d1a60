/*
 * Puts the rights of players and the rules of entry in front of Circles, which does the storing.
 * An action reads the circle, checks the caller's role and the other player's status, and writes,
 * all within one database change, so nothing can shift between check and write. A refusal is
 * thrown from inside the change. Applications and invitations wait as contacts of the circle until
 * Admit turns them into a membership or Move gives them another status. The greeting in the chat
 * follows once the change is over, since the chat's lock comes first. At the end the calls of the
 * circle service are bound to these actions, with the caller as the one who acts.
 */
#include <algorithm>

#include <fmt/format.h>

#include "server/Badges/Badges.h"
#include "server/Chat/Chat.h"
#include "server/Circles/Membership.h"
#include "server/Players/Deeds.h"
#include "server/Players/Names.h"

namespace server {

using namespace VORN;
using enum CircleRelationStatus;

namespace {

constexpr std::size_t MaxNameLength = 12;
// Bounds a circle's record, which every call about the circle reads.
constexpr std::size_t MaxWaiting = 50;

// Refuses a decision that has been overtaken, such as accepting an application that another leader
// has already turned down.
void CheckStatus(const Circle& circle, int64_t userId, CircleRelationStatus status) {
  if (circle.StatusOf(userId) == status) return;
  throw Refusal(NotFound, status == Pending   ? "加入申請が見つかりません。"
                          : status == Invited ? "招待が見つかりません。"
                                              : "対象のプレイヤーが見つかりません。");
}

// An invited player answers for themselves; what becomes of anybody else is for the circle's leaders to say.
void CheckDecider(const Circle& circle, int64_t deciderId, int64_t userId, CircleRelationStatus status) {
  // Only an invitation can be answered by the player concerned. An applicant who tries to accept
  // themselves, or a banned player who tries to lift the ban, ends up in CheckRole, which refuses
  // them as no member.
  if (status != Invited || deciderId != userId) CheckRole(circle, deciderId, MemberHierarchy::SubMaster);
}

// For an application or an invitation.
void CheckMayEnter(const Circle& circle, int64_t userId) {
  auto status = circle.StatusOf(userId);
  if (status == Subscribed) throw Refusal(AlreadyExists, "すでにこのサークルのメンバーです。");
  if (status == Baned) throw Refusal(PermissionDenied, "このサークルには加入できません。");
  // Circles::Join checks this again, since the circle can fill up while a player waits for an
  // answer.
  if (circle.Info->CurrentMemberNum >= circle.Info->MaxMemberNum) {
    throw Refusal(ResourceExhausted, "サークルは満員です。");
  }
}

// Must run within Circles::Change, where the refusal keeps the longer queue from being stored. It
// counts after adding, so with 50 waiting one of them may apply again and the count stays 50,
// while a new player makes 51 and is refused. Applications and invitations are counted apart.
void AddToQueue(Circle& circle, int64_t userId, CircleRelationStatus status) {
  circle.SetStatus(userId, status);
  if (circle.UsersWith(status).size() > MaxWaiting) {
    throw Refusal(ResourceExhausted, "返事を待っているプレイヤーが多すぎます。");
  }
}

}

void CheckRole(const Circle& circle, int64_t userId, MemberHierarchy least) {
  auto member = circle.FindMember(userId);
  // Compares for equality instead of rank. With SubMaster as `least` both leading roles pass, with
  // Master only the master; with Member a sub-master would be refused, so `least` must be one of
  // the leading roles.
  if (member && (member->Hierarchy == MemberHierarchy::Master || member->Hierarchy == least)) return;
  throw Refusal(PermissionDenied, "この操作を行う権限がありません。");
}

Membership::Membership(World& world)
    : database_(world.Get<Database>()), players_(world.Get<Players>()), circles_(world.Get<Circles>()),
      deeds_(world.Get<Deeds>()), chat_(world.Get<Chat>()) {}

Ref<CircleInfo> Membership::Establish(int64_t userId, const Text& typedName) {
  auto name = CheckName(typedName, "サークル名", MaxNameLength);
  return database_.Change([&] {
    // Found makes the founder a member through Circles::Join, not through the Join below, so the
    // deed has to be reported here.
    auto circleId = circles_.Found(name, CircleType::Normal, userId);
    deeds_.Report(userId, Deed::JoinCircle);
    return circles_.Get(circleId).Info;
  });
}

// Shared by Apply and Admit, which call it within their change. The greeting is left to them, as
// it must wait until that change is over.
void Membership::Join(int64_t circleId, int64_t userId) {
  circles_.Join(circleId, userId, MemberHierarchy::Member);
  deeds_.Report(userId, Deed::JoinCircle);
}

void Membership::Greet(int64_t circleId, int64_t userId) {
  try {
    chat_.Announce(circleId, userId, players_.Get(userId).Info->Name + "がサークルに加入しました",
                   SystemMessageDesignType::UserAppeal);
  } catch (const Refusal&) {
    // The player has said too much just now, and is a member all the same.
  }
}

CircleApplyResult Membership::Apply(int64_t userId, int64_t circleId) {
  auto circle = database_.Change([&] {
    auto before = circles_.Get(circleId);
    CheckMayEnter(before, userId);
    // Checked before queueing too, so that nobody applies who couldn't join anyway.
    circles_.CheckRoomFor(userId);
    // An invited player who applies must meet this as well. Accepting the invitation goes through
    // Admit, which doesn't ask for strength.
    if (players_.Get(userId).Info->UserPropertyInfo->TotalStrength < before.Info->RequirementValue) {
      throw Refusal(FailedPrecondition, "総戦力が加入条件に届いていません。");
    }
    // Whoever is invited has the circle's approval.
    if (before.Info->Requirement == CircleRequirement::None || before.StatusOf(userId) == Invited) {
      Join(circleId, userId);
    } else {
      circles_.Change(circleId, [&](Circle& changed) { AddToQueue(changed, userId, Pending); });
    }
    // Read again, because `before` doesn't contain the new member.
    return circles_.Get(circleId);
  });
  auto member = circle.FindMember(userId);
  // Not being a member after the change means that the application is waiting.
  if (!member) return {circle.Info, Pending, MemberHierarchy::None, 0};
  Greet(circleId, userId);
  return {circle.Info, Subscribed, member->Hierarchy, member->Stamina()};
}

JoinedCircle Membership::Admit(int64_t deciderId, int64_t circleId, int64_t userId,
                               CircleRelationStatus status) {
  auto joined = database_.Change([&] {
    auto circle = circles_.Get(circleId);
    CheckDecider(circle, deciderId, userId, status);
    CheckStatus(circle, userId, status);
    // Circles::Join would refuse this too, but its words address the player who joins. A leader is
    // told instead whose circles are full.
    if (deciderId != userId && circles_.JoinedBy(userId).size() >= Circles::MaxJoined) {
      throw Refusal(ResourceExhausted, fmt::format("{}さんはすでに{}つのサークルに参加しています。",
                                                   players_.Get(userId).Info->Name, Circles::MaxJoined));
    }
    Join(circleId, userId);
    // Fetched within the change, while the new member can't have left again.
    return circles_.GetAsMember(circleId, userId);
  });
  Greet(circleId, userId);
  return joined;
}

Ref<CircleInfo> Membership::Move(int64_t deciderId, int64_t circleId, int64_t userId,
                                 CircleRelationStatus from, CircleRelationStatus to) {
  return circles_.Change(circleId, [&](Circle& circle) {
    CheckDecider(circle, deciderId, userId, from);
    CheckStatus(circle, userId, from);
    // CheckStatus has made sure that the player has the status `from`, so a member can't become a
    // contact here as long as `from` isn't Subscribed.
    circle.SetStatus(userId, to);
  });
}

Ref<CircleInfo> Membership::Invite(int64_t userId, int64_t circleId, int64_t targetId) {
  return circles_.Change(circleId, [&](Circle& circle) {
    CheckRole(circle, userId, MemberHierarchy::SubMaster);
    players_.Get(targetId);
    CheckMayEnter(circle, targetId);
    // Somebody who had applied becomes invited instead: the application is replaced, and the
    // player still has to accept.
    AddToQueue(circle, targetId, Invited);
  });
}

Ref<CircleInfo> Membership::Expel(int64_t userId, int64_t circleId, int64_t targetId,
                                  CircleRelationStatus status) {
  return database_.Change([&] {
    auto circle = circles_.Get(circleId);
    CheckRole(circle, userId, MemberHierarchy::SubMaster);
    auto target = circle.FindMember(targetId);
    // An outsider has nothing to leave, so only the contact is written. It replaces an application
    // or invitation, if there was one.
    if (!target && status == Baned) {
      players_.Get(targetId);
      return circles_.Change(circleId, [&](Circle& changed) { changed.SetStatus(targetId, Baned); });
    }
    // Also guards the lines below: Subscribed is reported for members only, so `target` isn't
    // empty after this.
    CheckStatus(circle, targetId, Subscribed);
    // The smaller number is the higher rank.
    if (target->Hierarchy <= circle.FindMember(userId)->Hierarchy) {
      throw Refusal(PermissionDenied, "このメンバーは除名できません。");
    }
    circles_.Leave(circleId, targetId, status);
    // The circle still exists, as the one who expels remains in it.
    return circles_.Get(circleId).Info;
  });
}

Ref<CircleInfo> Membership::Withdraw(int64_t userId, int64_t circleId) {
  return database_.Change([&] {
    auto info = circles_.Get(circleId).Info;
    circles_.Leave(circleId, userId, Unsubscribed);
    // The info was read before leaving, because the last member takes the circle's record along
    // and Get would then refuse. So the count is lowered by hand for the answer.
    --info->CurrentMemberNum;
    return info;
  });
}

CircleMemberInfo Membership::Elevate(int64_t userId, int64_t circleId, int64_t targetId,
                                     MemberHierarchy hierarchy) {
  // A value without a name is none of the roles, and must not get into the record.
  if (base::EnumName(hierarchy).empty()) throw Refusal(InvalidArgument, "役職が正しくありません。");
  if (hierarchy == MemberHierarchy::None) hierarchy = MemberHierarchy::Member;
  circles_.Change(circleId, [&](Circle& circle) {
    CheckRole(circle, userId, MemberHierarchy::Master);
    CheckStatus(circle, targetId, Subscribed);
    // Otherwise a master could step down and leave the circle without one. The role is given up by
    // naming another master.
    if (targetId == userId) throw Refusal(InvalidArgument, "自分の役職は変更できません。");
    circle.FindMember(targetId)->Hierarchy = hierarchy;
    // The role moves in a single change, so there are never two masters. The old one becomes a
    // plain member, not a sub-master.
    if (hierarchy == MemberHierarchy::Master) circle.FindMember(userId)->Hierarchy = MemberHierarchy::Member;
    auto isSubMaster = [](auto& member) { return member->Hierarchy == MemberHierarchy::SubMaster; };
    // Counted after the change, when the result is known. With three sub-masters, raising one to
    // master leaves two and passes, while a fourth is refused before the circle is stored.
    if (std::ranges::count_if(circle.Members, isSubMaster) > MaxSubMasters) {
      throw Refusal(ResourceExhausted, fmt::format("サブマスターは{}人まで任命できます。", MaxSubMasters));
    }
  });
  return {Subscribed, hierarchy, players_.Get(targetId).Info};
}

int32_t Membership::CountApplications(int64_t userId) const {
  std::size_t count = 0;
  for (auto& circle : circles_.JoinedBy(userId)) {
    // Sub-masters may decide on applications too, but only the master is told the number.
    if (circle.Self->Hierarchy == MemberHierarchy::Master) count += circle.UsersWith(Pending).size();
  }
  return int32_t(count);
}

// The handlers hold references into the world, which must outlive the services. Whoever acts is
// taken from the caller, and only the circle and the target from the arguments.
void RegisterMembership(World& world) {
  auto& services = world.Get<Services>();
  auto& membership = world.Get<Membership>();
  auto& players = world.Get<Players>();

  services.On(ICircleService::EstablishAsync,
              [&](const Caller& caller, const Text& name) -> Ref<CircleServiceResult> {
                return CircleServiceResult{membership.Establish(caller.userId, name),
                                           players.Get(caller.userId).Gems};
              });
  services.On(ICircleService::ApplyAsync,
              [&](const Caller& caller, int64_t circleId) -> Ref<CircleApplyResult> {
                return membership.Apply(caller.userId, circleId);
              });
  services.On(ICircleService::AcceptApplicationAsync,
              [&](const Caller& caller, int64_t circleId, int64_t targetId) {
                return membership.Admit(caller.userId, circleId, targetId, Pending).Info;
              });
  services.On(ICircleService::RefuseApplicationAsync,
              [&](const Caller& caller, int64_t circleId, int64_t targetId) {
                return membership.Move(caller.userId, circleId, targetId, Pending, Cancelled);
              });
  services.On(ICircleService::InviteAsync, [&](const Caller& caller, int64_t circleId, int64_t targetId) {
    return membership.Invite(caller.userId, circleId, targetId);
  });
  services.On(ICircleService::AcceptInviteAsync,
              [&](const Caller& caller, int64_t circleId) -> Ref<CircleWithStaminaInfo> {
                // The caller is both the one who decides and the one who joins, which CheckDecider
                // allows for an invitation.
                auto joined = membership.Admit(caller.userId, circleId, caller.userId, Invited);
                return CircleWithStaminaInfo{joined.Info, joined.Self->Stamina()};
              });
  services.On(ICircleService::RefuseInviteAsync, [&](const Caller& caller, int64_t circleId) {
    return membership.Move(caller.userId, circleId, caller.userId, Invited, Cancelled);
  });
  services.On(ICircleService::BanAsync, [&](const Caller& caller, int64_t circleId, int64_t targetId) {
    return membership.Expel(caller.userId, circleId, targetId, Baned);
  });
  services.On(ICircleService::LiftBanAsync, [&](const Caller& caller, int64_t circleId, int64_t targetId) {
    // A lifted ban leaves a past contact, which counts towards the limit in Circle::SetStatus and
    // drops out in time. The player may apply again.
    return membership.Move(caller.userId, circleId, targetId, Baned, Unsubscribed);
  });
  services.On(ICircleService::KickAsync, [&](const Caller& caller, int64_t circleId, int64_t targetId) {
    // Differs from a ban only in the status: the target must be a member, and may apply again
    // afterwards.
    return membership.Expel(caller.userId, circleId, targetId, Unsubscribed);
  });
  services.On(ICircleService::WithdrawalAsync, [&](const Caller& caller, int64_t circleId) {
    return membership.Withdraw(caller.userId, circleId);
  });
  services.On(ICircleService::ElevateHierarchyAsync,
              [&](const Caller& caller, int64_t circleId, int64_t targetId,
                  MemberHierarchy hierarchy) -> Ref<CircleMemberInfo> {
                return membership.Elevate(caller.userId, circleId, targetId, hierarchy);
              });
  world.Get<Badges>().Add([&](int64_t userId, BadgeInfo& badges) {
    badges.NewApplicationForCircleCount = membership.CountApplications(userId);
  });
}

}
