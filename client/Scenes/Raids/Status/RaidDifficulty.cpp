#include "client/Scenes/Raids/Status/RaidDifficulty.h"

#include "client/Common/Icons/EnemyIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void RaidDifficultyCell::Initialize() {
  for (auto& [difficulty, view] : viewInfos_) {
    if (std::size_t(difficulty) < baseSprites.size()) view.sprite = baseSprites[std::size_t(difficulty)];
  }
}

void RaidDifficultyCell::SetDatum(const RaidDifficultyCellDatum& datum) {
  datum_ = datum;
  auto view = viewInfos_.find(datum.difficulty);
  if (view == viewInfos_.end()) return;
  difficultyText->SetText(view->second.label);
  baseImage->SetSprite(view->second.sprite);
  auto* battle = GetBattleInfo(datum.battleInfo->BattleId);
  levelCaption->SetLabel("Lv");
  levelCaption->SetValue(std::to_string(battle ? battle->stageLevel : 0));
  staminaCaption->SetValue(std::to_string(battle ? battle->stamina : 0));
}

void RaidDifficultySelectScroll::CreateTable(const std::vector<RaidDifficultyCellDatum>& cells) {
  auto id = [](auto& datum) { return datum.battleInfo->BattleId; };
  ShowEntries(*content, *cellTemplate, cells, id, [this](RaidDifficultyCell& cell, auto& datum) {
    cell.Initialize();
    cell.OnClickEvent.AddOnce(this, Life(), [this](auto& chosen) { OnClickEvent(chosen); });
    cell.OnClickRewardEvent.AddOnce(this, Life(), [this](auto& chosen) { OnClickRewardEvent(chosen); });
    cell.SetDatum(datum);
  });
}

void RaidDifficultySelectContent::Initialize() {
  scroll->OnClickEvent.Add(Life(), [this](auto& datum) { OnClick(datum); });
  scroll->OnClickRewardEvent.Add(Life(), [this](auto& datum) { OnClickReward(datum); });
}

void RaidDifficultySelectContent::OnClickReward(const RaidDifficultyCellDatum& datum) {
  BattleRewardDialog::Show(GetBattleRewardInfo(datum.battleInfo->BattleId));
}

BattleRewardRows RaidDifficultySelectContent::GetBattleRewardInfo(int64_t battleId) {
  return BattleRewardDialog::WinRewardsOf(MasterDataCollection::FindBattle(battleId));
}

void RaidEnemyScroll::CreateTable(const EnemyRows& enemies) {
  for (std::size_t i = 0; auto* icon : content->GetAllBelow<EnemyIcon>(true)) {
    icon->Owner().SetActive(i < enemies.size());
    if (i >= enemies.size()) continue;
    icon->SetEnemy(enemies[i]->id);
    icon->SetBoss(enemies[i++]->isBoss);
  }
}

}
