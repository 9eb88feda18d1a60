/*
 * Builds skills from their table rows and lets them act. Both constructors go through one reader,
 * which scales each effect's value to the skill's level. A use then walks the effects in row
 * order, picks targets for each and writes into the log slot of the same index.
 */
#include "core/Battle/Skills/ActiveSkill.h"

#include "core/Battle/BattleData.h"
#include "core/Battle/Found.h"
#include "core/Battle/Utility.h"
#include "core/Cards/SkillUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::unique_ptr<ActiveSkill> ActiveSkill::Read(int64_t id, int32_t level) {
  auto* row = Found(Vorn::MasterDataCollection::FindActiveSkill(id), "ActiveSkillObzekt", id);
  return row ? std::make_unique<ActiveSkill>(*row, level) : nullptr;
}

ActiveSkill::ActiveSkill(const ActiveSkillObzekt::Obzekt& row, int32_t level)
    : IsActiveSkill(true), NeedGaugeAmount(row.needGaugeAmount) {
  ReadRow(row, level);
}

// IsActiveSkill and NeedGaugeAmount keep their defaults, false and 0, as a passive skill is not
// paid for from a gauge.
ActiveSkill::ActiveSkill(const PassiveSkillObzekt::Obzekt& row, int32_t level) { ReadRow(row, level); }

template <class Row> void ActiveSkill::ReadRow(const Row& row, int32_t level) {
  Id = row.id;
  Name = row.name;
  Description = row.description;
  Level = level;
  NeedRecastTime = Utility::SecToTick(float(row.needRecastTime));
  for (auto& slot : row.Effects()) {
    int32_t value = Vorn::SkillUtility::CalcSkillEffectValue(&row, level, slot.minValue, slot.maxValue);
    AddEffect(value, int32_t(slot.skillEffectId), slot.aliveTick, slot.rangeDataId);
  }
  // Sized after the loop because AddEffect can leave slots out: three slots with one unknown
  // effect give two effects and two logs. Execution indexes the logs without a check, so the two
  // lists must stay equally long.
  log_.効果ログ.resize(SkillEffects.size());
}

void ActiveSkill::AddEffect(int32_t value, int32_t effectId, int32_t enableTick, int64_t rangeData) {
  if (effectId < 0) return;
  auto effect = SkillEffect::Read(effectId);
  if (!effect) return;
  effect->Value = value;
  effect->EnableTick = enableTick;
  effect->RangeData = RangeData::Read(rangeData);
  SkillEffects.push_back(std::move(*effect));
}

const SkillLog& ActiveSkill::Execution(Piece* skillUser, const Zone* zone, double damageRate) {
  log_.使用者Id = skillUser->Id;
  for (std::size_t i = 0; i < SkillEffects.size(); ++i) {
    auto& effect = SkillEffects[i];
    auto* range = effect.RangeData ? &*effect.RangeData : nullptr;
    // Picked anew for each effect, so a later one meets the field as the earlier ones left it.
    auto& targets = skillUser->battle->PickTarget(zone, range, skillUser->Direction);
    effect.Execute(skillUser, targets, IsActiveSkill, damageRate, log_.効果ログ[i]);
  }
  // The rest starts even when no effect found a target.
  SetRecastTiame();
  IsReservation = false;
  return log_;
}

std::optional<PassiveSkill> PassiveSkill::Read(int64_t id, int32_t level) {
  auto* row = Vorn::MasterDataCollection::FindPassiveSkill(id);
  if (!row) return std::nullopt;
  return PassiveSkill{row->id, TriggerData::Read(row->triggerId), Battle::ActiveSkill(*row, level)};
}

}
