/*
 * Shows the state of the battle in the HUD. The head line waits to be told: its callers choose
 * between the boss and the enemy layout, then refresh counts, life and boss health. The resources
 * gauge instead reads the shared battle data each frame, and does nothing until that is
 * initialised.
 */
#include "client/Scenes/Battle/Gauges/ConditionInformation.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "core/Battle/BattleData.h"
#include "engine/Motion/Tweens.h"

namespace Battle {

void Life::SetLifeActive(bool isAlive) {
  lifeImage->Owner().SetActive(isAlive);
  breakImage->Owner().SetActive(!isAlive);
}

void LifeCountUI::SetLifeCount(int32_t count) {
  constexpr int32_t Hearts = 5;
  overFiveRoot->SetActive(count > Hearts);
  lifeCountText->Owner().SetActive(count > Hearts);
  for (int32_t i = 0; auto& heart : lifeCount) heart->SetLifeActive(i++ < count);
  if (count > Hearts) lifeCountText->SetText(base::Format("×{0}", count));
  // Only a loss shakes the hearts. `shown_` starts at 0, so the first count, say 5, passes
  // quietly; a later 4 shakes.
  if (count < std::exchange(shown_, count)) {
    engine::KillTweens(Owner());
    engine::Shake(Owner(), 16, 0.5f, {.vibrato = 24});
  }
}

void ConditionInformation::SetInformationEnable(bool isBoss) {
  bossHpRoot->SetActive(isBoss);
  timerRoot->SetActive(isBoss);
  enemyCountRoot->SetActive(!isBoss);
}

void ConditionInformation::UpdateInformation() {
  auto& battle = *BattleData::Instance;
  enemyCountCurrent->SetText(
      base::Format("{0}/{1}", battle.CurrentWaveDeadCount(), battle.CurrentWaveEnemyCount()));
  lifeCount->SetLifeCount(battle.LifeCount());
  if (battle.IsBoss()) bossName->SetText(battle.CurrentWave->bossEnemy->Name);
}

void ConditionInformation::UpdateBossInformation(int32_t timerSec, int32_t bossHp, int32_t bossHpMax) {
  float ratio = bossHpMax > 0 ? float(std::max(bossHp, 0)) / float(bossHpMax) : 0;
  bossHpGauge->SetFill(ratio);
  // Cut off, not rounded: 999 of 1000 shows 99%, and a boss with 4 of 1000 left shows 0%.
  bossHpParcent->SetText(base::Format("{0}%", int32_t(ratio * 100)));
  timerSec = std::max(timerSec, 0);
  timerText->SetText(base::Format("{0:00}:{1:00}", timerSec / 60 % 60, timerSec % 60));
}

}

namespace Battle::UI {

void ResourcesGauge::SetColor(int32_t memberNo) {
  currentGauge->SetColour(ColorPalette::GetPlayerColor(memberNo));
}

void ResourcesGauge::OnFrame() {
  constexpr int32_t Whole = 1000;
  auto* battle = BattleData::Instance.get();
  if (!battle || !battle->IsInit) return;
  // The kept maximum starts at -1, so that even a maximum of 0 is written once.
  if (battle->Operation->MaxSummonCost != maxResourcesCount) {
    maxResourcesCount = battle->Operation->MaxSummonCost;
    maxResourcesCountInt = maxResourcesCount / Whole;
    maxText->SetText(std::to_string(maxResourcesCountInt));
  }
  // Whole resources only: 3500 of 10000 gives 3 of 10 and a fill of 0.3.
  int32_t count = battle->MySummonResourcesCount() / Whole;
  int32_t interval = battle->Operation->GetCurrentSummonCostRecovery();
  currentText->SetText(std::to_string(count));
  currentGaugeFill->SetFill(maxResourcesCountInt > 0 ? float(count) / float(maxResourcesCountInt) : 0);
  // Also keeps a recovery interval of 0 out of the division below.
  bool isFull = count >= maxResourcesCountInt || interval <= 0;
  intervalGauge->SetFill(isFull ? 1 : float(battle->SummonResourcesRecoveryIntervalCount) / float(interval));
}

}
