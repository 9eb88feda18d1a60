/*
 * Turns a player's card or a master row into the texts and pictures of the tabs. Both sources are
 * first brought to one shape, a CharacterParameter for the numbers and a list of SkillSlot for the
 * skills, which a single method then writes to the labels. Overloads that take a card or an id
 * look up the row and stop when it is missing. The order of the skill slots is shared by
 * SkillSlotsOf, both SetDatum methods of the skill panel and its Show, so a change to it concerns
 * them all.
 */
#include "client/Common/CardDetail/Tabs.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/Icons/SkillIcon.h"
#include "client/Common/Models/CharacterUtility.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Battle/Skills/SkillEffect.h"
#include "core/Cards/CardServiceHelper.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using base::Format;
using VORN::SkillType;

void CharacterCardParameterArea::SetDatum(const CharacterParameter& parameter) {
  auto show = [](auto& label, int64_t value) { label->SetValue(base::ToText(value, "N0")); };
  show(levelLabel, parameter.Level);
  show(hitpointLabel, parameter.Hitpoint);
  show(offenseLabel, parameter.Attack);
  show(defenseLabel, parameter.PhysicalDefense);
  show(durabilityLabel, parameter.ForceDefense);
  show(attackSpeedLabel, parameter.AttackSpeed);
  // Cost and resurrection time are divided by 1000, and show takes a whole number, so a fraction
  // is dropped: 12500 appears as 12.
  show(costLabel, parameter.Cost / 1000);
  show(resurrectionTimeLabel, parameter.ResurrectionTime / 1000);
  show(totalStrength, parameter.TotalStrength());
  show(blockCount, parameter.BlockCount);
}

void CharacterCardParameterArea::SetDatum(const VORN::UserCardInfo& info) {
  SetDatum(CharacterCardUtility::ConvertCharacterParameter(info));
}

void CharacterCardParameterArea::SetDatum(const CharacterCardObzekt::Obzekt& row) {
  SetDatum(CharacterCardUtility::ConvertCharacterParameterByMaster(row));
}

AttackArea::AttackLine AttackArea::AttackRangeCheck(const base::Text& range) {
  // An unknown name becomes None instead of an error, and SetDatum then leaves the picture alone.
  return base::ParseEnum<AttackLine>(range, false).value_or(AttackLine::None);
}

void AttackArea::SetDatum(const VORN::UserCardInfo& info) {
  auto* card = MasterDataCollection::FindCharacterCard(info.CharacterCardId);
  auto* range = card ? MasterDataCollection::FindRangeData(card->attackRangeDataId) : nullptr;
  if (!range) return;
  name->SetText(range->name);
  AttackLine shape = AttackRangeCheck(range->attackRange);
  // None is -99 and must not reach the cast: as a std::size_t it would be huge, and at() would
  // throw. at() also throws when the list has no sprite for the shape, so a new AttackLine member
  // needs its sprite at the matching index.
  if (shape != AttackLine::None) attackLine->SetSprite(attackLineSprites.at(std::size_t(shape)));
}

void CharacterCardParameterPanel::SetDatum(const VORN::UserCardInfo& info) {
  parameterArea->SetDatum(info);
  attackArea->SetDatum(info);
}

// Serves active and passive rows alike, so both row types must offer the same fields and an
// Effects() list. A level below 1 leaves the level label empty, but the description is still
// filled.
template <class Row> void SkillDetailItem::Show(const Row& row, int64_t skillLevel, bool isEnhance) {
  name->SetText(row.name);
  level->SetText(skillLevel >= 1 ? Format("Lv.{0}", skillLevel) : "");
  std::vector<base::Argument> values;
  for (auto& effect : row.Effects()) {
    int32_t raw = CardServiceHelper::CalcCurrentValue(int32_t(skillLevel), 1, 1, row.maxLevel,
                                                      effect.minValue, effect.maxValue, 0);
    auto text = base::ToText(Battle::SkillEffect::ValueInText(int32_t(effect.skillEffectId), raw));
    // The values go into the description by position, so the order of Effects() has to fit the
    // placeholders in the row's text.
    values.emplace_back(isEnhance ? "<color=#00fffd>" + text + "</color>" : text);
  }
  description->SetText(base::FormatLooselyList(row.description, values));
  // The object is switched both ways because the item is used again: a skill without an image
  // hides the icon, and the next one with an image brings it back.
  icon->Owner().SetActive(!row.imageId.empty());
  if (!row.imageId.empty()) icon->SetImage(ResourcesLoader::LoadSkillIcon(row.imageId));
}

void SkillDetailItem::SetDatum(const ActiveSkillObzekt::Obzekt& row, int64_t skillLevel, bool isEnhance) {
  Show(row, skillLevel, isEnhance);
}

void SkillDetailItem::SetDatum(const PassiveSkillObzekt::Obzekt& row, int64_t skillLevel, bool isEnhance) {
  Show(row, skillLevel, isEnhance);
}

bool SkillDetailItem::SetDatum(const VORN::SkillInfo& skill, int64_t skillLevel, bool isEnhance) {
  // The generic lambda takes either row pointer. On null it writes the id to the log and leaves
  // the labels untouched.
  auto show = [&](auto* row, const char* missing) {
    row ? Show(*row, skillLevel, isEnhance) : base::Log::Error(Format(missing, skill.Id));
    return row != nullptr;
  };
  // Whatever is not Passive is looked up among the active skills; destruct skills are found this
  // way too, since their slots carry the type Active.
  if (skill.SkillType == SkillType::Passive)
    return show(MasterDataCollection::FindPassiveSkill(skill.Id), "Not Found PassiveSkill Id => {0}");
  return show(MasterDataCollection::FindActiveSkill(skill.Id), "Not Found ActiveSkill Id => {0}");
}

// SetDatum doesn't touch the lock, so whoever fills an item again must also call Lock or Unlock,
// as SetPassiveSkil does.
void SkillDetailItem::Lock(const base::Text& message) {
  lockMessage->SetText(message);
  lock->SetActive(true);
}

std::vector<SkillSlot> SkillSlotsOf(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& card) {
  std::vector<SkillSlot> slots{{{SkillType::Active, row.activeSkillId}, card.ActiveSkillLevel},
                               {{SkillType::Active, row.destructSkillId}, card.DestructSkillLevel}};
  // Holds five levels, matched to the ids by position, so PassiveSkillIds may give at most five.
  int32_t levels[] = {card.PassiveSkill1Level, card.PassiveSkill2Level, card.PassiveSkill3Level,
                      card.PassiveSkill4Level, card.PassiveSkill5Level};
  int32_t index = 0;
  for (int64_t id : row.PassiveSkillIds()) {
    // The first passive skill is open from the start and each evolution opens one more: with an
    // EvolutionCount of 2, the indexes 0 to 2 are open and 3 and 4 locked.
    slots.push_back({{SkillType::Passive, id}, levels[index], card.EvolutionCount < index});
    ++index;
  }
  return slots;
}

void CharacterCardSkillPanel::SetDatum(const VORN::UserCardInfo& info) {
  auto* row = MasterDataCollection::FindCharacterCard(info.CharacterCardId);
  if (!row) return base::Log::Error(Format("Not Found CharacterCard Id =>{0}", info.CharacterCardId));
  Show(SkillSlotsOf(*row, info));
}

void CharacterCardSkillPanel::SetDatum(const CharacterCardObzekt::Obzekt& row) {
  // The empty card serves just to get the ids in slot order; its levels and locks are replaced
  // below. The list of highest levels must have the same order and at least as many entries.
  auto slots = SkillSlotsOf(row, {});
  auto levels = CharacterCardUtility::GetSkillMaxLevelByMaster(row);
  for (std::size_t i = 0; i < slots.size(); ++i) slots[i] = {slots[i].skill, levels[i], false};
  Show(slots);
}

void CharacterCardSkillPanel::Show(const std::vector<SkillSlot>& slots) {
  SetActiveSkill(slots[0].skill.Id, slots[0].level);
  SetDestructSkill(slots[1].skill.Id, slots[1].level);
  // Passive slots start at index 2, after active and destruct. The loop follows the panel's items
  // and not the slots, so the panel may have no more items than there are passive slots.
  auto slot = slots.begin() + 2;
  for (auto& detail : passiveSkillDetails) {
    SetPassiveSkil(*detail, slot->skill.Id, slot->level, slot->isLocked);
    ++slot;
  }
}

void CharacterCardSkillPanel::SetActiveSkill(int64_t skillId, int32_t level) {
  activeSkillDetail->SetDatum(VORN::SkillInfo{SkillType::Active, skillId}, level, false);
}

void CharacterCardSkillPanel::SetDestructSkill(int64_t skillId, int32_t level) {
  destructSkillDetail->SetDatum(VORN::SkillInfo{SkillType::Active, skillId}, level, false);
}

void CharacterCardSkillPanel::SetPassiveSkil(SkillDetailItem& detail, int64_t skillId, int32_t level,
                                             bool isLock) {
  // An id below 1 means an empty slot, which is hidden. Setting the state each time also brings
  // the item back for the next card that has a skill there.
  detail.Owner().SetActive(skillId > 0);
  // When the row is missing, the item keeps its former text, and its lock stays as it was too.
  if (skillId < 1 || !detail.SetDatum(VORN::SkillInfo{SkillType::Passive, skillId}, level, false)) return;
  isLock ? detail.Lock("進化することで解放されます") : detail.Unlock();
}

void CardProfilePanel::SetDatum(const VORN::UserCardInfo& info) {
  if (auto* row = MasterDataCollection::FindCharacterCard(info.CharacterCardId))
    return SetDatum(row->characterId);
  base::Log::Error(Format("Not Found Character Card From Id => {0}", info.CharacterCardId));
}

// A missing character leaves the panel as it was, without a line in the log.
void CardProfilePanel::SetDatum(int64_t characterId) {
  if (auto* row = MasterDataCollection::FindCharacter(characterId)) SetDatum(*row);
}

void CardProfilePanel::SetDatum(const CharacterObzekt::Obzekt& row) {
  ageLabel->SetValue(row.age);
  characterVoiceLabel->SetValue(row.characterVoice);
  characterName->SetText(row.name);
  characterKanaName->SetText(row.kana);
  birthDayLabel->SetValue(base::ToText(row.birthDay, "M"));
  bloodTypeLabel->SetValue(GetBloodType(row.bloodType));
  belongsLabel->SetValue(row.belongs);
  characterExplanationLabel->SetValue(row.background);
}

base::Text CardProfilePanel::GetBloodType(int32_t num) {
  auto text = CharacterUtility::GetBloodTypeString(BloodType(num));
  // A number for which CharacterUtility gives an empty text appears as question marks, so the
  // label is not left blank.
  return text.empty() ? "???" : text;
}

void CardProfilePanel::OnClickScenario() {
  DialogManager::Instance()->OpenMessage("情報", "TODO:シナリオがタップされた処理");
}

}
