#include "core/Battle/BattleData.h"

#include <algorithm>

namespace Battle {

void BattleData::Update() {
  BattleTimer.TickUpdate();
  if (!入力管理.EntireCommand()) return;
  // The clock stays within what the hub allows, and not far behind it.
  BattleTimer.TickCount = std::clamp(BattleTimer.TickCount,
                                     AllowTickCount - BattleTimer::AllowableDelayTickCount, AllowTickCount);
  if (Scene && BattleTimer.TickCount + BattleTimer::HarmonizeInterval >= AllowTickCount)
    Scene->Call時刻合わせ();

  // A backlog is worked off by halves.
  int64_t steps = 0;
  while (BattleTimer.TickCount - ProcessedTickCount > steps) {
    // Before the battle goes on, the scene must have started the halt for a first summon. So all clients halt
    // after the same tick, whatever their frame rates.
    if (Scene && !IsHalted() && !表示更新が必要な方々.初召喚される方.empty()) break;
    TickStep();
    ++steps;
  }
  if (Scene && steps) Scene->CombinationSkillButtonTickUpdate();
}

void BattleData::TickStep() {
  ++ProcessedTickCount;
  if (SkillCombo.IsEndFreeze()) return SkillCombo.EndUpdate();
  // Decided: what is left of the frame must not decide again. Only the tutorial plays on to its last lesson.
  if (IsEnd() && !IsTuto) return;
  if (FirstSummon.IsStart) return FirstSummon.EndUpdate();

  if (TutorialBattleData.IsNotInput) TutorialBattleData.EndUpdate();
  InputProcessed();
  if (SkillCombo.IsInCombo()) return SkillCombo.TickUpdate();
  if (SkillCombo.HasStock()) SkillCombo.Execute();
  if (TutorialBattleData.IsNotUpdate) return;

  if (Scene) Scene->SetAnimatorSpeed(1);
  TickStart();
  Pop();
  StatusEffect();
  Attack();
  DotDamage();
  Dead();
  Move();
  Block();
  TriggerCheck();
  ReachedEdgeCheck();
  UpdateSkillGauge();
  TickEnd();
}

void BattleData::Harmonize(const VORN::ProgressData& progress) {
  // Answers may overtake one another; an older one takes nothing back.
  AllowTickCount =
      std::max(AllowTickCount, BattleTimer.CalcTick(progress.CurrentTime) + BattleTimer::HarmonizeInterval);
  auto& announced = 入力管理.CurrentSequenceNo;
  announced = std::max(announced, progress.CommandSequenceNo);
}

}
