/*
 * Sets off the stocked skills in the order of their joining, gathers their logs into one and
 * leaves the sum for the screen.
 */
#include "core/Battle/Skills/SkillCombo.h"

#include <algorithm>

#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"

namespace Battle {

void SkillComboLog::AddLog(const SkillLog& log) {
  合計ダメージ = ToWhole<int32_t>(double(合計ダメージ) + log.TotalDamage());
  参加者.push_back(log.使用者Id);
}

bool SkillCombo::CotainUnitId(int32_t unitId) const {
  return std::ranges::any_of(Stock, [unitId](auto& info) {
    auto* skill = std::get_if<SkillInfo>(&info);
    return skill && skill->UnitId == unitId;
  });
}

const SkillComboLog& SkillCombo::Execute() {
  log_.Clear();
  // Three skills in stock act at rates of 1, 1.5 and 2.25.
  double damageRate = 1;
  for (auto& info : Stock) {
    auto* skill = std::get_if<SkillInfo>(&info);
    auto* log = skill ? battle_.UseSkill(skill->UnitId, skill->SkillId, damageRate) : nullptr;
    // A skill that doesn't go off makes the next one stronger too.
    damageRate *= ComboDamageRate;
    if (log) log_.AddLog(*log);
  }
  Stock.clear();
  TickCount = 0;
  // Below コンボ終了停止時間 again, so IsEndFreeze turns true and the closing halt begins.
  endFreezeCount = 0;
  battle_.表示更新が必要な方々.コンボ.emplace(log_);
  return log_;
}

}
