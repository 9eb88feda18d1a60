#pragma once

// The three tabs of the card detail: parameters, skills and profile. When a row is missing in the tables, a
// tab keeps showing what it showed before.

#include <functional>

#include "core/Cards/CharacterParameter.h"
#include "core/Master/Cards.h"
#include "core/Master/Skills.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class CaptionLabel;
class SkillIcon;

class CharacterCardParameterArea : public engine::Component {
public:
  engine::Handle<CaptionLabel> levelLabel, hitpointLabel, offenseLabel, defenseLabel, durabilityLabel,
      attackSpeedLabel, costLabel, resurrectionTimeLabel, totalStrength, blockCount;
  FIELDS(levelLabel, hitpointLabel, offenseLabel, defenseLabel, durabilityLabel, attackSpeedLabel, costLabel,
         resurrectionTimeLabel, totalStrength, blockCount)

  void SetDatum(const CharacterParameter& parameter);
  void SetDatum(const VORN::UserCardInfo& info);
  // At the row's highest level.
  void SetDatum(const CharacterCardObzekt::Obzekt& row);
};

// The picture and the name of a card's attack range.
class AttackArea : public engine::Component {
public:
  MEMBER_ENUM(AttackLine, Center, Line1, Line2, Line3, Line4, Line5, Diamond1, Diamond2, Diamond3, Diamond4,
              Square1, None = -99)

  engine::Handle<engine::Image> attackLine;
  engine::Handle<engine::Label> name;
  // By AttackLine.
  std::vector<std::shared_ptr<engine::Sprite>> attackLineSprites;
  FIELDS(attackLine, name, attackLineSprites)

  void SetDatum(const VORN::UserCardInfo& info);
  // The member of exactly that name, else None.
  static AttackLine AttackRangeCheck(const base::Text& range);
};

class CharacterCardParameterPanel : public engine::Component {
public:
  using Action = std::function<void()>;

  engine::Handle<AttackArea> attackArea;
  engine::Handle<CharacterCardParameterArea> parameterArea;
  engine::Handle<engine::Object> buttonArea;
  FIELDS(attackArea, parameterArea, buttonArea)

  void OnClickEnhancement() { onClickEnhancementEvent_(); }
  void OnClickSkillLevel() { onClickSkillLevelEvent_(); }
  void OnClickEvolution() { onClickEvolutionEvent_(); }
  void OnClickAwake() { onClickAwakeEvent_(); }
  OPERATIONS(OnClickEnhancement, OnClickSkillLevel, OnClickEvolution, OnClickAwake)

  void SetDatum(const VORN::UserCardInfo& info);
  // Leaves the attack range as it is.
  void SetDatum(const CharacterCardObzekt::Obzekt& row) { parameterArea->SetDatum(row); }
  void SetClickEnhancementEvent(Action action) { onClickEnhancementEvent_ = std::move(action); }
  void SetClickSkillLevelEvent(Action action) { onClickSkillLevelEvent_ = std::move(action); }
  void SetClickEvolutionEvent(Action action) { onClickEvolutionEvent_ = std::move(action); }
  void SetClickAwakeEvent(Action action) { onClickAwakeEvent_ = std::move(action); }

private:
  Action onClickEnhancementEvent_ = [] {}, onClickSkillLevelEvent_ = [] {}, onClickEvolutionEvent_ = [] {},
         onClickAwakeEvent_ = [] {};
};

// One skill with what it does at a level.
class SkillDetailItem : public engine::Component {
public:
  engine::Handle<SkillIcon> icon;
  engine::Handle<engine::Label> name, level, description, lockMessage;
  engine::Handle<engine::Object> lock;
  FIELDS(icon, name, level, description, lockMessage, lock)

  // `isEnhance` colours the numbers, as those of the next level.
  void SetDatum(const ActiveSkillObzekt::Obzekt& row, int64_t skillLevel, bool isEnhance);
  void SetDatum(const PassiveSkillObzekt::Obzekt& row, int64_t skillLevel, bool isEnhance);
  // Looks the row up; false, and a line in the log, when it is missing.
  bool SetDatum(const VORN::SkillInfo& skill, int64_t skillLevel, bool isEnhance);
  void Lock(const base::Text& message);
  void Unlock() { lock->SetActive(false); }

private:
  template <class Row> void Show(const Row& row, int64_t skillLevel, bool isEnhance);
};

// The seven skills of a card in the order in which lists show them: active, destruct, five passive ones.
struct SkillSlot {
  VORN::SkillInfo skill;
  int32_t level = 0;
  // The card gets it by a later evolution.
  bool isLocked = false;
};
std::vector<SkillSlot> SkillSlotsOf(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& card);

class CharacterCardSkillPanel : public engine::Component {
public:
  engine::Handle<SkillDetailItem> activeSkillDetail, destructSkillDetail;
  std::vector<engine::Handle<SkillDetailItem>> passiveSkillDetails;
  FIELDS(activeSkillDetail, destructSkillDetail, passiveSkillDetails)

  void SetDatum(const VORN::UserCardInfo& info);
  // Every skill at its highest level, none locked.
  void SetDatum(const CharacterCardObzekt::Obzekt& row);
  void SetActiveSkill(int64_t skillId, int32_t level);
  void SetDestructSkill(int64_t skillId, int32_t level);
  void SetPassiveSkil(SkillDetailItem& detail, int64_t skillId, int32_t level, bool isLock);

private:
  void Show(const std::vector<SkillSlot>& slots);
};

class CardProfilePanel : public engine::Component {
public:
  engine::Handle<CaptionLabel> ageLabel, characterVoiceLabel, birthDayLabel, bloodTypeLabel, belongsLabel,
      characterExplanationLabel;
  engine::Handle<engine::Label> characterName, characterKanaName;
  FIELDS(ageLabel, characterVoiceLabel, birthDayLabel, bloodTypeLabel, belongsLabel,
         characterExplanationLabel, characterName, characterKanaName)

  void OnClickScenario();
  OPERATIONS(OnClickScenario)

  void SetDatum(const VORN::UserCardInfo& info);
  void SetDatum(int64_t characterId);
  void SetDatum(const CharacterObzekt::Obzekt& row);
  static base::Text GetBloodType(int32_t num);
};

}
