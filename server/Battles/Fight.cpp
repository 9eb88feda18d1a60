#include "server/Battles/Fight.h"

#include <algorithm>

#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Battles/Referee.h"
#include "server/Raids/Raids.h"
#include "server/Transport/Refusal.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

// What the banner before a wave scatters, and how many pictures it has for that and for its line.
constexpr int StainCount = 2, StainKinds = 3, LineKinds = 3;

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
    wave.LineType = random.Next() % LineKinds;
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

// Within a quarter of what the referee has counted. Compared like that, no sum can overflow.
bool IsClose(int64_t score, int64_t counted) {
  return score >= counted - counted / 4 && score <= counted + counted / 4;
}

// The same end, and scores close to the referee's, the total and each member's.
bool Agrees(const UserSimulationData& summary, const UserSimulationData& outcome) {
  return summary.IsWin == outcome.IsWin && IsClose(summary.TotalScore, outcome.TotalScore) &&
         std::ranges::all_of(summary.UserData, [&](auto& seen) {
           auto counted = seen ? FindBy(outcome.UserData, &UserResultData::UserID, seen->UserID) : nullptr;
           return !counted || IsClose(seen->Score, counted->Score);
         });
}

void TakeScores(const UserSimulationData& summary, UserSimulationData& outcome) {
  outcome.TotalScore = summary.TotalScore;
  for (auto& member : outcome.UserData) {
    for (auto& seen : summary.UserData) {
      if (seen && seen->UserID == member->UserID)
        member->Score = std::clamp<int64_t>(seen->Score, 0, summary.TotalScore);
    }
  }
}

}

Fight::Fight(const RoomInfo& room, int64_t bossHp, bool isLesson)
    : data_(Draw(RowOf(room), bossHp)), isLesson_(isLesson) {
  if (isLesson) return;
  Battle::BattleStart start{.OperationId = RowOf(room).operationId, .data = *data_, .RoomId = room.RoomId};
  for (auto& member : room.RoomMembers) start.RoomMembers[member->UserId] = member;
  referee_ = std::make_unique<Referee>(std::move(start));

  auto raidMaxHp = Raids::BossMaxHp(*room.BattleInfo);
  if (raidMaxHp <= 0) return;
  bossMaxHp_ = referee_->BossMaxHp();
  // Rounded up: no boss begins dead.
  data_->CurrentBoosHp = (bossHp * bossMaxHp_ + raidMaxHp - 1) / raidMaxHp;
  referee_->SetBossHp(data_->CurrentBoosHp);
}

Fight::~Fight() = default;

void Fight::Start() {
  startTime_ = base::Clock::UtcNow() + Opening;
  startedAt_ = base::Clock::Steady() + Opening;
  if (referee_) referee_->Start(*startTime_, *data_);
}

ProgressData Fight::Progress() const {
  // By the steady clock: a calendar that is set back would halt all members, one that is set forward would
  // make them rush.
  auto elapsed = std::max(base::Clock::Steady() - startedAt_, base::TimeSpan{});
  return {*startTime_ + elapsed, int32_t(commands_.size())};
}

bool Fight::Take(const Command& command) {
  if (Outcome() || (referee_ && !referee_->Vet(command))) return false;
  auto now = Progress();
  command->Type = TypeOf(command);
  command->SequenceNo = now.CommandSequenceNo + 1;
  command->Time = now.CurrentTime + Battle::BattleTimer::CommandLead;
  if (referee_) command->Time = std::max(command->Time, referee_->EarliestTime());
  commands_.push_back(command);
  if (referee_) referee_->Receive(command);
  return true;
}

void Fight::Report(int64_t userId, const UserSimulationData& summary) {
  if (!std::ranges::count(summaries_, userId, &decltype(summaries_)::value_type::first)) {
    summaries_.emplace_back(userId, summary);
    Compare(userId, summary);
  }
  // The score only chooses the grade that is shown.
  if (isLesson_ && !outcome_) outcome_ = UserSimulationData{.IsWin = true, .TotalScore = summary.TotalScore};
}

void Fight::Compare(int64_t userId, const UserSimulationData& seen) const {
  if (isLesson_ || referee_) return;
  auto endOf = [](auto& data) { return std::tuple(data.IsWin, data.RemainingLife, data.BossHp); };
  if (endOf(seen) != endOf(*outcome_)) disputed(userId, seen, record_);
}

Ref<UserSimulationData> Fight::Outcome() {
  if (outcome_ || !IsRunning()) return outcome_;
  auto progress = Progress();
  progress.CurrentTime = std::min(progress.CurrentTime, *startTime_ + TimeLimit);
  outcome_ = referee_->Play(progress);
  if (outcome_) endedAt_ = base::Clock::Steady();
  return outcome_;
}

Ref<UserSimulationData> Fight::Verdict(base::TimeSpan patience) {
  if (!Outcome() || !referee_) return outcome_;
  auto seen = std::ranges::find_if(summaries_, [&](auto& one) { return Agrees(one.second, *outcome_); });
  if (seen != summaries_.end())
    TakeScores(seen->second, *outcome_);
  else if (base::Clock::Steady() - endedAt_ < patience)
    return nullptr;
  record_ = referee_->Record();
  referee_ = nullptr;
  for (auto& [userId, summary] : summaries_) Compare(userId, summary);
  return outcome_;
}

}
