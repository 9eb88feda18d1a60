#include "server/Battles/Referee.h"

#include <algorithm>

#include "core/Battle/Lockstep/CommandRelay.h"
#include "server/Transport/Refusal.h"

namespace server {

using Battle::BattleData;
using Battle::CommandRelay;
using VORN::Ref;

namespace {

// The banner of a new wave and the zoom onto its board take longer than that on every screen.
constexpr int32_t OpeningTicks = 3 * Battle::BattleTimer::TPS;

// Nobody can have seen the board yet, so a command was meant for the one before.
bool IsWaveOpening(const BattleData& battle) {
  return battle.CurrentWaveIndex() > 0 && battle.CurrentWave->tickCount < OpeningTicks;
}

// Each skill of a chain makes the next one stronger, also one that fails to go off. So whoever could ask for
// the same skill again and again would fell anything.
bool IsSkillOffered(const BattleData& battle, int32_t unitId) {
  auto* unit = battle.FindUnit(unitId);
  if (!unit || unit->IsDead() || !unit->ActiveSkill || unit->ActiveSkill->IsRecast()) return false;
  auto isOnItsWay = [&](const Battle::入力& input) {
    auto* skill = std::get_if<Battle::スキル発動>(&input);
    return skill && skill->PieceId == unitId && skill->SenderId == unit->MemberId &&
           skill->Tick > battle.ProcessedTickCount;
  };
  return !battle.SkillCombo.CotainUnitId(unitId) &&
         std::ranges::none_of(battle.入力管理.処理待ち, isOnItsWay);
}

}

Referee::Referee(Battle::BattleStart start) : script_{.start = start} {
  isMarking = false;
  if (!Begin(std::move(start))) throw Refusal(FailedPrecondition, "バトルを始められませんでした。");
}

void Referee::SetBossHp(int64_t hp) {
  battle->BossStartHpSetup(hp);
  script_.start.data.CurrentBoosHp = hp;
}

void Referee::Start(base::DateTime startTime, const VORN::BattleData& data) {
  CommandRelay::OnBattleStart(battle.get(), startTime, data);
}

bool Referee::Vet(const Ref<VORN::BattleCommandBase>& command) {
  if (IsWaveOpening(*battle)) return false;
  if (auto* summon = command.As<VORN::CommandSummonUnit>()) {
    auto* zone = battle->CombatZone->GetZone({summon->PosX, summon->PosY});
    summon->ScoreType = std::clamp(summon->ScoreType, 0, zone ? int32_t(zone->Score) : 0);
  }
  auto* skill = command.As<VORN::CommandUseUnitSkill>();
  return !skill || IsSkillOffered(*battle, skill->UnitId);
}

base::DateTime Referee::EarliestTime() const {
  int64_t tick = battle->ProcessedTickCount + battle->HaltedTicks() + 1;
  return battle->BattleTimer.TimeOf(tick - Battle::BattleTimer::HarmonizeInterval);
}

void Referee::Receive(const Ref<VORN::BattleCommandBase>& command) {
  CommandRelay::ReceiveBattleCommand(battle.get(), command);
}

Ref<VORN::UserSimulationData> Referee::Play(const VORN::ProgressData& progress) {
  battle->Harmonize(progress);
  while (battle->ProcessedTickCount < battle->AllowTickCount) {
    battle->TickStep();
    // Those whom a chain has felled score only when its halt is over.
    if (Present() && battle->IsEnd()) return battle->Summary();
  }
  return nullptr;
}

Battle::Script Referee::Record() const {
  auto script = script_;
  for (auto& input : battle->入力管理.処理済み) {
    auto& base = Battle::BaseOf(input);
    script.Add(*battle, base.Tick, base.SenderId, input);
  }
  return script;
}

}
