// A room from the moment at which somebody has gone to battle, and its time limits.

#include <algorithm>

#include "server/Battles/BattleRoom.h"

namespace server {

using namespace VORN;
using Receiver = IMultiBattleHubReceiver;
using Stage = BattleRoom::Member::Stage;

namespace {

[[noreturn]] void RefuseEarly() { throw Refusal(FailedPrecondition, "バトルはまだ始まっていません。"); }

bool HasPassed(base::TimeSpan limit, base::TimeSpan since) { return base::Clock::Steady() - since > limit; }

bool IsCompanion(int64_t userId) {
  using Lesson = Battle::TutorialBattleData;
  return userId == Lesson::Companion1 || userId == Lesson::Companion2;
}

}

void BattleRoom::CheckStarted() const {
  if (!fight_ || !fight_->StartTime()) RefuseEarly();
}

void BattleRoom::BattleReady(int64_t userId) {
  if (!fight_) RefuseEarly();
  auto& member = Get(userId);
  if (member.stage != Stage::Building) return;
  member.stage = Stage::Built;
  if (fight_->StartTime()) return RetellBattle(member);
  if (!firstBuiltAt_) firstBuiltAt_ = base::Clock::Steady();
  StartWhenReady();
}

void BattleRoom::StartWhenReady() {
  if (fight_->StartTime() || !firstBuiltAt_) return;
  auto isAwaited = [](auto& member) { return member.peer && member.stage == Stage::Building; };
  if (std::ranges::any_of(members_, isAwaited) && !HasPassed(StartLimit, *firstBuiltAt_)) return;
  fight_->Start();
  for (auto& member : members_) RetellBattle(member);
}

void BattleRoom::RetellBattle(const Member& member) const {
  if (!member.peer || member.stage == Stage::Building || !fight_->StartTime()) return;
  // Only a device that plays has surely heard the start.
  if (member.stage == Stage::Built)
    member.peer->Push(Receiver::OnBattleStart, *fight_->StartTime(), fight_->Data());
  for (auto& command : fight_->Commands()) member.peer->Push(Receiver::ReceiveBattleCommand, command);
}

void BattleRoom::Relay(int64_t userId, const Fight::Command& command) {
  CheckStarted();
  if (!IsLesson() || !IsCompanion(command->UserId)) command->UserId = userId;
  if (!fight_->Take(command)) return;
  // Whoever has reported the end plays no more, and may have missed commands while the line was down.
  auto isPlaying = [](auto& member) {
    return member.stage == Stage::Built || member.stage == Stage::Playing;
  };
  for (auto& member : members_) {
    if (member.peer && isPlaying(member)) member.peer->Push(Receiver::ReceiveBattleCommand, command);
  }
}

ProgressData BattleRoom::Harmonize(int64_t userId) {
  CheckStarted();
  auto& stage = Get(userId).stage;
  if (stage == Stage::Built) stage = Stage::Playing;
  return fight_->Progress();
}

void BattleRoom::Report(HubPeer& peer, const UserSimulationData& summary) {
  CheckStarted();
  auto& member = Get(peer.UserId());
  member.peer = peer.shared_from_this();
  member.stage = Stage::Reported;
  fight_->Report(peer.UserId(), summary);
  if (member.result) TellResult(member);
}

Ref<UserSimulationData> BattleRoom::UnsettledOutcome() {
  if (!fight_ || IsSettled()) return nullptr;
  bool areAllHeard = std::ranges::all_of(members_, [](auto& one) { return one.stage == Stage::Reported; });
  auto outcome = fight_->Verdict(areAllHeard ? base::TimeSpan{} : ReportLimit);
  if (!outcome && members_.empty()) return UserSimulationData{.IsWin = false};
  return outcome;
}

void BattleRoom::Settle(const std::map<int64_t, BattleResultData>& results) {
  settledAt_ = base::Clock::Steady();
  for (auto& member : members_) {
    member.result = results.at(member.info.UserId);
    if (member.stage == Stage::Reported) TellResult(member);
  }
}

void BattleRoom::TellResult(Member& member) {
  if (!member.peer || member.stage == Stage::Building) return;
  member.peer->Push(Receiver::OnToBattleResult, member.result);
  member.stage = Stage::HasResult;
}

void BattleRoom::TellBrokenOff(HubPeer& peer) {
  peer.Push(Receiver::OnError, int32_t(Aborted), "バトルを続けられなくなりました。");
}

std::vector<int64_t> BattleRoom::KeepTime() {
  if (fight_) StartWhenReady();
  bool isOverdue = fight_ && fight_->IsOverdue();
  // Whoever was cut off from a battle that runs keeps their part in what comes of it.
  bool isRunning = fight_ && fight_->IsRunning();
  std::vector<int64_t> gone;
  for (auto& member : members_) {
    if (settledAt_ && member.stage != Stage::HasResult && HasPassed(ReportLimit, *settledAt_))
      TellResult(member);
    if (isOverdue && member.peer) TellBrokenOff(*member.peer);
    auto awaySince = std::max(member.lostAt, settledAt_.value_or(member.lostAt));
    bool isLost = !member.peer && !isRunning && HasPassed(LostLimit, awaySince);
    if (isOverdue || isLost) gone.push_back(member.info.UserId);
  }
  return gone;
}

}
