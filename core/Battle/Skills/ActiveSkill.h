#pragma once

#include <memory>

#include "core/Battle/Skills/SkillEffect.h"
#include "core/Master/Skills.h"

namespace Battle {

class Zone;

// Up to three effects with a time to rest after them. Players set off the skill of a unit, circumstances that
// of a passive one; both work alike.
class ActiveSkill {
public:
  int64_t Id = 0;
  base::Text Name;
  base::Text Description;
  int32_t Level = 0;
  // False for the skill within a passive one.
  bool IsActiveSkill = false;
  std::vector<SkillEffect> SkillEffects;
  // Ticks to rest, and those that are left.
  int32_t NeedRecastTime = 0;
  int32_t RecastTimeCount = 0;
  int32_t NeedGaugeAmount = 0;
  // A player has asked for it, and it waits for the chain to go off.
  bool IsReservation = false;

  static std::unique_ptr<ActiveSkill> Read(int64_t id, int32_t level);
  ActiveSkill(const ActiveSkillObzekt::Obzekt& row, int32_t level);
  ActiveSkill(const PassiveSkillObzekt::Obzekt& row, int32_t level);

  // Lets every effect find its targets from `zone` and act. Whether the skill is ready and paid for is the
  // caller's matter. The log is good until the next use.
  const SkillLog& Execution(Piece* skillUser, const Zone* zone, double damageRate);

  void Reservation() { IsReservation = true; }
  bool IsActive() const { return RecastTimeCount < 1; }
  bool IsRecast() const { return RecastTimeCount > 0; }
  void Recast() { --RecastTimeCount; }
  void Reset() { RecastTimeCount = 0; }
  void SetRecastTiame() { RecastTimeCount = NeedRecastTime; }

private:
  template <class Row> void ReadRow(const Row& row, int32_t level);
  void AddEffect(int32_t value, int32_t effectId, int32_t enableTick, int64_t rangeData);

  SkillLog log_;
};

}
