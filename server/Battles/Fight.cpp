#include "server/Battles/Fight.h"

#include <algorithm>

#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Battles/Raids.h"
#include "server/Battles/Referee.h"
#include "server/Transport/Refusal.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

// What the banner before a wave scatters, and how many pictures it has for that.
constexpr int StainCount = 2, StainKinds = 3;

const BattleObzekt::Obzekt& RowOf(const RoomInfo& room) {
  auto* row = MasterDataCollection::FindBattle(room.BattleInfo->BattleId);
  if (!row) throw Refusal(NotFound, "バトルが見つかりません。");
  return *row;
}

BattleData Draw(const BattleObzekt::Obzekt& row, int64_t bossHp) {
  auto operation = Battle::Operation::Read(row.operationId);
  if (!operation) throw Refusal(NotFound, "バトルが見つかりません。");
  BattleData data{bossHp, row.id, row.difficultyLevel, List<Ref<WaveInfo>>::Empty()};
  Battle::BattleRandom random(int32_t(base::Random::Between(0, INT32_MAX)));
  for (auto& group : operation->waveGroups) {
    WaveInfo wave{.WaveId = group.GachaWaveId(random), .StainTypes = List<int32_t>::Empty()};
    for (int i = 0; i < StainCount; ++i) wave.StainTypes.push_back(random.Next() % StainKinds);
    data.WaveInfoList.push_back(wave);
  }
  return data;
}

// By what the command is, whatever it says of itself.
BattleCommandType TypeOf(const Fight::Command& command) {
  using enum BattleCommandType;
  if (command.As<CommandSummonUnit>()) return SummonUnit;
  if (command.As<CommandSummonTactical>()) return SummonTactical;
  if (command.As<CommandUseUnitSkill>()) return UseUnitSkill;
  if (command.As<CommandJoinSkillCombination>()) return JoinCombinationSkill;
  return command.As<CommandRetreat>() ? Retreat : HaraKiri;
}

}

Fight::Fight(const RoomInfo& room, int64_t bossHp, bool isLesson)
    : data_(Draw(RowOf(room), bossHp)), isLesson_(isLesson) {
  if (isLesson) return;
  Battle::BattleStart start{.data = *data_, .RoomId = room.RoomId};
  for (auto& member : room.RoomMembers) start.RoomMembers[member->UserId] = member;
  referee_ = std::make_unique<Referee>(RowOf(room).operationId, std::move(start));

  auto raidMaxHp = Raids::BossMaxHp(*room.BattleInfo);
  if (raidMaxHp <= 0) return;
  bossMaxHp_ = referee_->BossMaxHp();
  // Rounded up: no boss begins dead.
  data_->CurrentBoosHp = (bossHp * bossMaxHp_ + raidMaxHp - 1) / raidMaxHp;
  referee_->SetBossHp(data_->CurrentBoosHp);
}

Fight::~Fight() = default;

void Fight::Start() {
  startTime_ = base::Clock::UtcNow();
  startedAt_ = base::Clock::Steady();
  if (referee_) referee_->Start(*startTime_, *data_);
}

ProgressData Fight::Progress() const {
  // By the steady clock: a calendar that is set back would halt all members, one that is set forward would
  // make them rush.
  return {*startTime_ + (base::Clock::Steady() - startedAt_), int32_t(commands_.size())};
}

bool Fight::Take(const Command& command) {
  if (Outcome() || (referee_ && !referee_->Vet(command))) return false;
  auto now = Progress();
  command->Type = TypeOf(command);
  command->SequenceNo = now.CommandSequenceNo + 1;
  command->Time = now.CurrentTime + Battle::BattleTimer::CommandLead;
  commands_.push_back(command);
  if (referee_) referee_->Receive(command);
  return true;
}

void Fight::Report(const UserSimulationData& summary) {
  // The score only chooses the grade that is shown.
  if (isLesson_ && !outcome_) outcome_ = UserSimulationData{.IsWin = true, .TotalScore = summary.TotalScore};
}

Ref<UserSimulationData> Fight::Outcome() {
  if (!IsRunning()) return outcome_;
  auto progress = Progress();
  progress.CurrentTime = std::min(progress.CurrentTime, *startTime_ + TimeLimit);
  outcome_ = referee_->Play(progress);
  if (outcome_) referee_ = nullptr;
  return outcome_;
}

}
