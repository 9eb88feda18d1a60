#include "server/Battles/BattleRoom.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Random.h"
#include "core/Battle/BattleTimer.h"

namespace server {

using namespace VORN;

namespace {

// All members draw the battle's random numbers from it.
std::string MakeRoomId() {
  uint8_t bytes[8];
  base::SecureRandom(bytes);
  return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}

BattleRoom::BattleRoom(int64_t circleId, const BattleInfo& battle)
    : id(MakeRoomId()), circleId(circleId), battle(battle) {}

Ref<RoomInfo> BattleRoom::Info() const {
  RoomInfo info{id, battle, IsInBattle() ? RoomState::InBattle : RoomState::InPreparation,
                List<Ref<RoomMember>>::Empty(), invited};
  for (auto& member : members) info.RoomMembers.push_back(member.info);
  return info;
}

BattleRoom::Member* BattleRoom::Find(int64_t userId) {
  auto found = std::ranges::find_if(members, [&](auto& member) { return member.info->UserId == userId; });
  return found == members.end() ? nullptr : &*found;
}

void BattleRoom::CheckMaster(int64_t userId) {
  auto* member = Find(userId);
  if (!member || !member->info->IsRoomMaster)
    throw Refusal(PermissionDenied, "ルームマスターだけができる操作です。");
}

void BattleRoom::Add(Member member) {
  auto isTaken = [&](int32_t place) {
    return std::ranges::any_of(members, [&](auto& other) { return other.info->JoinIndex == place; });
  };
  while (isTaken(member.info->JoinIndex)) ++member.info->JoinIndex;
  std::erase_if(invited, [&](auto& other) { return other->UserId == member.info->UserId; });
  auto info = member.info;
  members.push_back(std::move(member));
  Push(IMultiBattleHubReceiver::OnJoinRoom, info);
}

void BattleRoom::Remove(int64_t userId) {
  auto* member = Find(userId);
  if (!member) return;
  auto info = member->info;
  members.erase(members.begin() + (member - members.data()));
  if (!IsInBattle()) Push(IMultiBattleHubReceiver::OnLeaveRoom, info);
}

void BattleRoom::StartWhenReady() {
  auto isMissing = [](auto& member) { return member.peer && !member.isBattleReady; };
  bool isAnybodyReady = std::ranges::any_of(members, &Member::isBattleReady);
  if (startTime_ || !isAnybodyReady || std::ranges::any_of(members, isMissing)) return;
  startTime_ = base::Clock::UtcNow();
  startedAt_ = base::Clock::Steady();
  for (auto& member : members) member.knowsStart = bool(member.peer);
  Push(IMultiBattleHubReceiver::OnBattleStart, *startTime_, data);
}

void BattleRoom::Relay(int64_t userId, const Ref<BattleCommandBase>& command) {
  if (!startTime_) throw Refusal(FailedPrecondition, "バトルはまだ始まっていません。");
  if (isFinished) return;
  command->UserId = userId;
  command->SequenceNo = int32_t(commands_.size()) + 1;
  command->Time = Now() + Battle::BattleTimer::CommandLead;
  commands_.push_back(command);
  Push(IMultiBattleHubReceiver::ReceiveBattleCommand, command);
}

ProgressData BattleRoom::Progress() const {
  return {startTime_ ? Now() : base::Clock::UtcNow(), int32_t(commands_.size())};
}

void BattleRoom::Return(Member& member, std::shared_ptr<HubPeer> peer) {
  member.peer = std::move(peer);
  if (!IsInBattle()) {
    // Known members are passed over.
    for (auto& other : members) member.peer->Push(IMultiBattleHubReceiver::OnJoinRoom, other.info);
  }
  if (startTime_ && !std::exchange(member.knowsStart, true))
    member.peer->Push(IMultiBattleHubReceiver::OnBattleStart, *startTime_, data);
  for (auto& command : commands_) member.peer->Push(IMultiBattleHubReceiver::ReceiveBattleCommand, command);
  if (member.result) member.peer->Push(IMultiBattleHubReceiver::OnToBattleResult, member.result);
}

Ref<UserSimulationData> BattleRoom::AgreedSummary() const {
  Ref<UserSimulationData> agreed;
  long most = 0;
  for (auto& member : members) {
    auto& summary = member.summary;
    if (!summary && member.peer) return nullptr;
    if (!summary) continue;
    auto votes = std::ranges::count_if(members, [&](auto& other) {
      return other.summary && other.summary->IsWin == summary->IsWin &&
             other.summary->BossHp == summary->BossHp && other.summary->TotalScore == summary->TotalScore;
    });
    if (votes > most) most = votes, agreed = summary;
  }
  return agreed;
}

}
