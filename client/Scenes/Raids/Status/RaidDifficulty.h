#pragma once

// The choice of a new room's battle, and the small views that tell a battle's difficulty and enemies.

#include <map>

#include "base/Event.h"
#include "client/Api/Raids/RaidUtility.h"
#include "client/Scenes/Raids/BattleRewardDialog.h"
#include "engine/Ui/Image.h"

namespace Vorn {

class CaptionLabel;

class RaidDifficultyLabel : public engine::Component {
public:
  engine::Handle<engine::Image> image;
  // In the order of RaidDifficulty.
  std::vector<std::shared_ptr<engine::Sprite>> sprites;
  FIELDS(image, sprites)

  void SetDifficulty(RaidDifficulty difficulty) {
    if (std::size_t(difficulty) < sprites.size()) image->SetSprite(sprites[std::size_t(difficulty)]);
  }
};

struct RaidDifficultyCellViewInfo {
  base::Text label = "";
  std::shared_ptr<engine::Sprite> sprite;
};

using RaidDifficultyEvent = base::Event<const RaidDifficultyCellDatum&>;

class RaidDifficultyCell : public engine::Component {
public:
  engine::Handle<engine::Label> difficultyText;
  engine::Handle<engine::Image> baseImage;
  engine::Handle<CaptionLabel> levelCaption, staminaCaption;
  std::vector<std::shared_ptr<engine::Sprite>> baseSprites;
  FIELDS(difficultyText, baseImage, levelCaption, staminaCaption, baseSprites)

  RaidDifficultyEvent OnClickEvent, OnClickRewardEvent;
  void OnClick() { OnClickEvent(datum_); }
  void OnClickReward() { OnClickRewardEvent(datum_); }
  OPERATIONS(OnClick, OnClickReward)

  void Initialize();
  void SetDatum(const RaidDifficultyCellDatum& datum);
  static auto* GetBattleInfo(int64_t battleId) { return MasterDataCollection::FindBattle(battleId); }

private:
  std::map<RaidDifficulty, RaidDifficultyCellViewInfo> viewInfos_{{RaidDifficulty::Easy, {"EASY"}},
                                                                  {RaidDifficulty::Normal, {"NORMAL"}},
                                                                  {RaidDifficulty::Hard, {"HARD"}},
                                                                  {RaidDifficulty::Vulcrest, {"VULCREST"}}};
  RaidDifficultyCellDatum datum_;
};

class RaidDifficultySelectScroll : public engine::Component {
public:
  engine::Handle<engine::Object> content;
  engine::Handle<RaidDifficultyCell> cellTemplate;
  FIELDS(content, cellTemplate)

  RaidDifficultyEvent OnClickEvent, OnClickRewardEvent;

  void CreateTable(const std::vector<RaidDifficultyCellDatum>& cells);
};

class RaidDifficultySelectContent : public DialogContent {
public:
  engine::Handle<RaidDifficultySelectScroll> scroll;
  FIELDS(scroll)

  RaidDifficultyEvent OnClickDifficulty;
  void OnClick(const RaidDifficultyCellDatum& datum) { OnClickDifficulty(datum); }
  void OnClickReward(const RaidDifficultyCellDatum& datum);

  void Initialize();
  void SetDatum(const std::vector<RaidDifficultyCellDatum>& cells) { scroll->CreateTable(cells); }
  static BattleRewardRows GetBattleRewardInfo(int64_t battleId);
};

// Shows as many enemies as its content has icons.
class RaidEnemyScroll : public engine::Component {
public:
  engine::Handle<engine::Object> content;
  FIELDS(content)

  void CreateTable(const EnemyRows& enemies);
};

}
