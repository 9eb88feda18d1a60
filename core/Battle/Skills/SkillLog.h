#pragma once

// What one use of a skill did, effect by effect and victim by victim. No rule reads it: the sum is shown at
// the end of a chain. Each skill keeps the log of its latest use, so that fighting takes no memory.

#include <cstdint>
#include <vector>

namespace Battle {

struct SkillVictimEffectLog {
  int32_t 被害者Id = 0;   // the victim
  int32_t ダメージ量 = 0; // hit points as the effect reckoned them; 0 for all but damage and payment
};

struct SkillEffectLog {
  std::vector<SkillVictimEffectLog> 被害ログ; // in the order of the targets

  int32_t TotalDamage() const;
};

struct SkillLog {
  int32_t 使用者Id = -1; // the piece that used the skill
  std::vector<SkillEffectLog> 効果ログ;

  int32_t TotalDamage() const;
};

}
