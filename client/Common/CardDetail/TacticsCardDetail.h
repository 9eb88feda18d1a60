/*
 * Joins a parameter, a skill and a profile panel into one detail. Open fills the skill list
 * through SetDatum and CreateTable and then activates the object. A click on a cell goes from
 * OnClick through onClickEvent to the skill panel's OnClickSkill, while the buttons of the
 * parameter panel each open a message through Tell.
 */
#pragma once

// The detail of a tactics card ("cards/TacticsDetail"). It is a placeholder that shows no card yet.

#include "client/Common/CardDetail/CardDetailBase.h"
#include "client/Common/CardDetail/Tabs.h"
#include "client/Common/Icons/SkillIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

class TacticsCardParameterArea : public engine::Component {
public:
  engine::Handle<CaptionLabel> levelLabel, hitpointLabel, offenseLabel, defenseLabel, durabilityLabel,
      attackSpeedLabel, costLabel, resurrectionTimeLabel;
  FIELDS(levelLabel, hitpointLabel, offenseLabel, defenseLabel, durabilityLabel, attackSpeedLabel, costLabel,
         resurrectionTimeLabel)

  void SetDatum() {}
};

class TacticsCardParameterPanel : public engine::Component {
public:
  engine::Handle<AttackArea> attackArea;
  engine::Handle<TacticsCardParameterArea> parameterArea;
  FIELDS(attackArea, parameterArea)

  void OnClickEnhancement() { Tell("TODO:強化がタップされた処理"); }
  void OnClickSkillLevel() { Tell("TODO:スキルレベルがタップされた処理"); }
  void OnClickEvolution() { Tell("TODO:進化がタップされた処理"); }
  void OnClickAwake() { Tell("TODO:覚醒がタップされた処理"); }
  OPERATIONS(OnClickEnhancement, OnClickSkillLevel, OnClickEvolution, OnClickAwake)

  void SetDatum() {}

private:
  static void Tell(const char* text);
};

// Has no fields, so for CreateTable just the length of the list counts.
struct SkillCellDatum {};

class SkillCell : public engine::Component {
public:
  engine::Handle<SkillIcon> icon;
  engine::Handle<engine::Label> name, level, description;
  FIELDS(icon, name, level, description)

  base::Event<const SkillCellDatum&> onClickEvent;

  // Passes the datum that the cell holds at the time of the click, so a listener added once stays
  // right after SetDatum has given the cell another.
  void OnClick() { onClickEvent(datum_); }
  OPERATIONS(OnClick)

  void SetDatum(SkillCellDatum datum) { datum_ = datum; }

private:
  SkillCellDatum datum_;
};

class TacticsCardSkillPanel : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  // The path of a cell.
  std::string scrollItemPrefab = "cards/SkillCell";
  FIELDS(scrollRect, scrollItemPrefab)

  void OnClickSkill(const SkillCellDatum&) {}
  // Cells beyond the list stay as they are.
  void CreateTable(const std::vector<SkillCellDatum>& data);
};

class TacticsCardDetail : public CardDetailBase {
public:
  engine::Handle<TacticsCardParameterPanel> cardParameterPanel;
  engine::Handle<TacticsCardSkillPanel> cardSkillPanel;
  engine::Handle<CardProfilePanel> cardProfilePanel;
  BASE(CardDetailBase)
  FIELDS(cardParameterPanel, cardSkillPanel, cardProfilePanel)

  void Open();
  void Close() { Owner().SetActive(false); }
  // Five empty entries make five cells on the first call; later calls find them by index and only
  // set their datum.
  void SetDatum() { cardSkillPanel->CreateTable(std::vector<SkillCellDatum>(5)); }
  void CloseOverridePanel() override;
};

}
