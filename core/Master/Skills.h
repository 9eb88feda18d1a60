#pragma once

// Skills and what they are made of: each has up to three effects, and each effect a range of zones, a
// strength that grows with the skill's level, and a time that it lasts. Descriptions show the strengths at
// "{0}", "{1}" and "{2}".

#include "core/Master/Table.h"

namespace Vorn {

struct EffectSlot {
  int64_t rangeDataId;
  int32_t minValue, maxValue, aliveTick;
  int64_t skillEffectId;
};

}

// Zones around a piece, and which of the pieces standing there are meant.
struct RangeDataObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    // The picture that shows it: Center, Line1 to Line5, Diamond1 to Diamond4, Square1
    base::Text attackRange;
    base::Text pickType; // by name: Enemy, Enemy_Flay, Unit and so on
    int32_t pickCount = 0;
    base::Text relativeZones; // "0,0_1,0_-1,0"
    FIELDS(id, name, attackRange, pickType, pickCount, relativeZones)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "RangeDataObzekt";
};

// A skill that the player sets off when the gauge has enough.
struct ActiveSkillObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name, description;
    int32_t needGaugeAmount = 0;
    // An effect below 0 is empty. The strength is minValue at level 1 and maxValue at maxLevel.
    int64_t rangeDataId1 = 0;
    int32_t minValue1 = 0, maxValue1 = 0, aliveTick1 = 0;
    int64_t skillEffectId1 = 0;
    int64_t rangeDataId2 = 0;
    int32_t minValue2 = 0, maxValue2 = 0, aliveTick2 = 0;
    int64_t skillEffectId2 = 0;
    int64_t rangeDataId3 = 0;
    int32_t minValue3 = 0, maxValue3 = 0, aliveTick3 = 0;
    int64_t skillEffectId3 = 0;
    int32_t needRecastTime = 0;       // seconds
    int64_t levelUpRecipeGroupId = 0; // rows of SkillLevelUpRecipes
    int32_t maxLevel = 0;
    base::Text imageId;
    FIELDS(id, name, description, needGaugeAmount, rangeDataId1, minValue1, maxValue1, aliveTick1,
           skillEffectId1, rangeDataId2, minValue2, maxValue2, aliveTick2, skillEffectId2, rangeDataId3,
           minValue3, maxValue3, aliveTick3, skillEffectId3, needRecastTime, levelUpRecipeGroupId, maxLevel,
           imageId)
    BEITABLE(.AllowMissing = true)

    auto Effects() const {
      return Vorn::Slots<Vorn::EffectSlot, 3, &Obzekt::rangeDataId1, &Obzekt::minValue1, &Obzekt::maxValue1,
                         &Obzekt::aliveTick1, &Obzekt::skillEffectId1>(*this);
    }
  };
  static constexpr std::string_view Name = "ActiveSkillObzekt";
};

// A skill that goes off by itself.
struct PassiveSkillObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name, description;
    int64_t triggerId = 0;
    // An effect below 0 is empty. The strength is minValue at level 1 and maxValue at maxLevel.
    int64_t rangeDataId1 = 0;
    int32_t minValue1 = 0, maxValue1 = 0, aliveTick1 = 0;
    int64_t skillEffectId1 = 0;
    int64_t rangeDataId2 = 0;
    int32_t minValue2 = 0, maxValue2 = 0, aliveTick2 = 0;
    int64_t skillEffectId2 = 0;
    int64_t rangeDataId3 = 0;
    int32_t minValue3 = 0, maxValue3 = 0, aliveTick3 = 0;
    int64_t skillEffectId3 = 0;
    int32_t needRecastTime = 0;       // seconds
    int64_t levelUpRecipeGroupId = 0; // rows of SkillLevelUpRecipes
    int32_t maxLevel = 0;
    base::Text imageId;
    FIELDS(id, name, description, triggerId, rangeDataId1, minValue1, maxValue1, aliveTick1, skillEffectId1,
           rangeDataId2, minValue2, maxValue2, aliveTick2, skillEffectId2, rangeDataId3, minValue3, maxValue3,
           aliveTick3, skillEffectId3, needRecastTime, levelUpRecipeGroupId, maxLevel, imageId)
    BEITABLE(.AllowMissing = true)

    auto Effects() const {
      return Vorn::Slots<Vorn::EffectSlot, 3, &Obzekt::rangeDataId1, &Obzekt::minValue1, &Obzekt::maxValue1,
                         &Obzekt::aliveTick1, &Obzekt::skillEffectId1>(*this);
    }
  };
  static constexpr std::string_view Name = "PassiveSkillObzekt";
};

// What an effect does.
struct SkillEffectObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text type; // by name: HpDamage, Burn, AddSkillGauge and so on
    FIELDS(id, type)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "SkillEffectObzekt";
};

// What a passive skill waits for.
struct TriggerDataObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text type;   // by name: Enter, Dead, TimeInterval and so on
    int32_t value = 0; // seconds, or a percentage of hit points
    int32_t probability = 0;
    FIELDS(id, type, value, probability)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "TriggerDataObzekt";
};

// A bonus for standing side by side.
struct FormationEffectObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text type;
    int32_t value = 0;
    base::Text relativeZones;
    FIELDS(id, type, value, relativeZones)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "FormationEffectObzekt";
};

namespace Vorn {

class RangeDataMaster : public MasterTable<RangeDataObzekt> {};
class ActiveSkillMaster : public MasterTable<ActiveSkillObzekt> {};
class PassiveSkillMaster : public MasterTable<PassiveSkillObzekt> {};
class SkillEffectMaster : public MasterTable<SkillEffectObzekt> {};
class TriggerDataMaster : public MasterTable<TriggerDataObzekt> {};
class FormationEffectMaster : public MasterTable<FormationEffectObzekt> {};

}
