#pragma once

#include "core/Battle/Skills/ActiveSkill.h"
#include "core/Battle/Skills/TriggerData.h"

namespace Battle {

// A skill that goes off by itself. Without a trigger it never does.
struct PassiveSkill {
  int64_t Id = 0;
  std::optional<TriggerData> Trigger;
  Battle::ActiveSkill ActiveSkill;

  static std::optional<PassiveSkill> Read(int64_t id, int32_t level);
};

}
