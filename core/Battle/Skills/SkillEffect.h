#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/Battle/Skills/RangeData.h"
#include "core/Battle/Skills/SkillEffectType.h"
#include "core/Battle/Skills/SkillLog.h"

namespace Battle {

class Piece;

// One of the up to three things that a skill does to whoever stands in its range, or to the gauges and
// resources of the players.
class SkillEffect {
public:
  using Type = SkillEffectType;

  // For a status also its type.
  int64_t Id = 0;
  int32_t Value = 0;
  // How long a status lasts, in seconds; 0 or less for ever.
  int32_t EnableTick = 0;
  std::optional<Battle::RangeData> RangeData;
  Type EffectType = Type::None;

  static std::optional<SkillEffect> Read(int32_t id);

  // Acts on the targets in their order and notes what it did in an emptied log.
  void Execute(Piece* skillUser, const std::vector<Piece*>& targets, bool IsActiveSkill, double damageRate,
               SkillEffectLog& log) const;

  // Whether it concerns the players' gauges and resources rather than pieces.
  bool IsCombatZoneEffect() const {
    return EffectType >= Type::AddSkillGauge && EffectType <= Type::SubSummonCost;
  }
  // True when nothing protects the target from a status of that type.
  static bool InvalidCheck(const Piece& target, Type type);
  // By how much the screens divide an effect's value.
  static int32_t GetSkillTextValueParcentage(int32_t effectId);
  // An effect's value as the skill's text shows it: with one decimal place at most.
  static double ValueInText(int32_t effectId, int32_t value);

private:
  // One target; the result is the damage that the log shows.
  int32_t Effect(Piece* skillUser, Piece& target, bool IsActiveSkill, double damageRate) const;
  void EffectOnPlayers(Piece& skillUser) const;
};

}
