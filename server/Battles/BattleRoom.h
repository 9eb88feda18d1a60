#pragma once

// One room from its making to the battle's result. Up to three members gather, get ready and go to battle
// together. From then on the room relays: every command gets the next number and a time one tick ahead, and
// goes to all members in one order, so that all of them play the same battle. Whoever was cut off gets all
// commands once more and passes over those that they have.
//
// A room is used by one thread at a time; BattleRooms sees to that.

#include <memory>
#include <optional>
#include <set>

#include "base/Clock.h"
#include "core/Shared/Hubs/MultiBattleHub.h"
#include "server/Transport/Hubs.h"

namespace server {

class BattleRoom {
public:
  struct Member {
    VORN::Ref<VORN::RoomMember> info;
    // The circle whose stamina this member brings.
    int64_t circleId = 0;
    // Null while cut off, since `lostAt`.
    std::shared_ptr<HubPeer> peer;
    base::DateTime lostAt;
    // Who wants this member out.
    std::set<int64_t> kickVotes;
    bool isBattleReady = false;
    bool knowsStart = false;
    VORN::Ref<VORN::UserSimulationData> summary;
    VORN::Ref<VORN::BattleResultData> result;
  };

  BattleRoom(int64_t circleId, const VORN::BattleInfo& battle);

  VORN::Ref<VORN::RoomInfo> Info() const;
  Member* Find(int64_t userId);
  // Refuses whoever isn't the master.
  void CheckMaster(int64_t userId);
  bool IsFull() const { return members.size() >= MaxMembers; }
  bool IsInBattle() const { return bool(data); }

  // Receivers of both battle hubs know a push by the same name.
  template <class Contract, class Signature, class... Arguments>
  void Push(const VORN::Method<Contract, Signature>& push, const Arguments&... arguments) const {
    for (auto& member : members) {
      if (member.peer) member.peer->Push(push, arguments...);
    }
  }

  // Everybody hears of it, the new member included.
  void Add(Member member);
  // Nobody hears of it during a battle.
  void Remove(int64_t userId);

  // The battle begins once every member that is there has built it.
  void StartWhenReady();
  void Relay(int64_t userId, const VORN::Ref<VORN::BattleCommandBase>& command);
  VORN::ProgressData Progress() const;
  // Takes back a member who was cut off.
  void Return(Member& member, std::shared_ptr<HubPeer> peer);
  // The account of the battle that most members give, once all who are there have given theirs.
  VORN::Ref<VORN::UserSimulationData> AgreedSummary() const;

  static constexpr size_t MaxMembers = 3;

  const VORN::Text id;
  const int64_t circleId;
  const VORN::BattleInfo battle;
  std::vector<Member> members;
  VORN::List<VORN::Ref<VORN::InvitedMember>> invited = VORN::List<VORN::Ref<VORN::InvitedMember>>::Empty();
  // Players of other circles may join.
  bool isOpen = false;
  // Absent until somebody has gone to battle.
  VORN::Ref<VORN::BattleData> data;
  bool isFinished = false;

private:
  // The battle's time. It runs by the steady clock: a calendar that is set back would halt all members, one
  // that is set forward would make them rush.
  base::DateTime Now() const { return *startTime_ + (base::Clock::Steady() - startedAt_); }

  std::optional<base::DateTime> startTime_;
  base::TimeSpan startedAt_;
  std::vector<VORN::Ref<VORN::BattleCommandBase>> commands_;
};

}
