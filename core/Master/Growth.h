#pragma once

// How cards, skills and players grow, and what each step takes.

#include "core/Master/Table.h"

namespace Vorn {

// Some pieces of an item that a step takes.
struct Material {
  int64_t itemId;
  int32_t amount;
};

}

// Five awakenings; a step without a price does not exist.
struct AwakeObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    // Thousandths by which the statistics are multiplied
    int32_t awake1ParamCoef = 0, awake2ParamCoef = 0, awake3ParamCoef = 0, awake4ParamCoef = 0,
            awake5ParamCoef = 0;
    // Added to the summon cost, in thousandths
    int32_t awake1CostCoef = 0, awake2CostCoef = 0, awake3CostCoef = 0, awake4CostCoef = 0,
            awake5CostCoef = 0;
    // Coins
    int32_t awake1Cost = 0, awake2Cost = 0, awake3Cost = 0, awake4Cost = 0, awake5Cost = 0;
    // Of the card's awakeItemId
    int32_t awake1ItemAmount = 0, awake2ItemAmount = 0, awake3ItemAmount = 0, awake4ItemAmount = 0,
            awake5ItemAmount = 0;
    FIELDS(id, name, awake1ParamCoef, awake2ParamCoef, awake3ParamCoef, awake4ParamCoef, awake5ParamCoef,
           awake1CostCoef, awake2CostCoef, awake3CostCoef, awake4CostCoef, awake5CostCoef, awake1Cost,
           awake2Cost, awake3Cost, awake4Cost, awake5Cost, awake1ItemAmount, awake2ItemAmount,
           awake3ItemAmount, awake4ItemAmount, awake5ItemAmount)
    BEITABLE(.AllowMissing = true)

    // The entry for the first awakening comes first.
    auto ParamCoefs() const { return Vorn::Slots<int32_t, 5, &Obzekt::awake1ParamCoef>(*this); }
    auto CostCoefs() const { return Vorn::Slots<int32_t, 5, &Obzekt::awake1CostCoef>(*this); }
    auto Costs() const { return Vorn::Slots<int32_t, 5, &Obzekt::awake1Cost>(*this); }
    auto ItemAmounts() const { return Vorn::Slots<int32_t, 5, &Obzekt::awake1ItemAmount>(*this); }
  };
  static constexpr std::string_view Name = "AwakeObzekt";
};

// What it takes to evolve into a card.
struct EvolutionRecipesObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t characterCardId = 0; // the card that comes out
    int32_t cost = 0;
    // Item; 0: nothing
    int64_t resource1Id = 0;
    int32_t resource1Amount = 0;
    int64_t resource2Id = 0;
    int32_t resource2Amount = 0;
    int64_t resource3Id = 0;
    int32_t resource3Amount = 0;
    int64_t resource4Id = 0;
    int32_t resource4Amount = 0;
    FIELDS(id, characterCardId, cost, resource1Id, resource1Amount, resource2Id, resource2Amount, resource3Id,
           resource3Amount, resource4Id, resource4Amount)
    BEITABLE(.AllowMissing = true)

    auto Resources() const {
      return Vorn::Slots<Vorn::Material, 4, &Obzekt::resource1Id, &Obzekt::resource1Amount>(*this);
    }
  };
  static constexpr std::string_view Name = "EvolutionRecipesObzekt";
};

// What it takes to raise a skill that has this level.
struct SkillLevelUpRecipesObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    int32_t level = 0;
    int32_t cost = 0;
    // Item; 0: nothing
    int64_t resource1Id = 0;
    int32_t resource1Amount = 0;
    int64_t resource2Id = 0;
    int32_t resource2Amount = 0;
    int64_t resource3Id = 0;
    int32_t resource3Amount = 0;
    int64_t resource4Id = 0;
    int32_t resource4Amount = 0;
    FIELDS(id, groupId, level, cost, resource1Id, resource1Amount, resource2Id, resource2Amount, resource3Id,
           resource3Amount, resource4Id, resource4Amount)
    BEITABLE(.AllowMissing = true)

    auto Resources() const {
      return Vorn::Slots<Vorn::Material, 4, &Obzekt::resource1Id, &Obzekt::resource1Amount>(*this);
    }
  };
  static constexpr std::string_view Name = "SkillLevelUpRecipesObzekt";
};

// The experience that leads from one card level to the next; a group's levels rise in table order.
struct LevelTableObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    int32_t level = 0;
    int32_t exp = 0;
    FIELDS(id, groupId, level, exp)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "LevelTableObzekt";
};

// The player's rank by total experience, both ends included.
struct UserExpTableObzekt {
  struct Obzekt {
    int64_t id = 0;
    int32_t rank = 0;
    int64_t expMin = 0, expMax = 0;
    base::Text description1, bonusType1;
    int64_t bonusValue1 = 0;
    base::Text description2, bonusType2;
    int64_t bonusValue2 = 0;
    base::Text description3, bonusType3;
    int64_t bonusValue3 = 0;
    FIELDS(id, rank, expMin, expMax, description1, bonusType1, bonusValue1, description2, bonusType2,
           bonusValue2, description3, bonusType3, bonusValue3)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "UserExpTableObzekt";
};

namespace Vorn {

class AwakeMaster : public MasterTable<AwakeObzekt> {};
class EvolutionRecipesMaster : public MasterTable<EvolutionRecipesObzekt> {
public:
  // None, without a word, when no recipe leads there.
  const Row* FindEvolutionRecipesByCharacterCardId(int64_t characterCardId) const {
    for (auto& recipe : All()) {
      if (recipe.characterCardId == characterCardId) return &recipe;
    }
    return nullptr;
  }
};
class SkillLevelUpRecipesMaster : public MasterTable<SkillLevelUpRecipesObzekt> {
public:
  base::List<const Row*> FindSkillLevelUpRecipesByGroupId(int64_t groupId) const {
    return Select(&Row::groupId, groupId);
  }
};
class LevelTableMaster : public MasterTable<LevelTableObzekt> {
public:
  base::List<const Row*> FindLevelTablesByGroupId(int64_t groupId) const {
    return Select(&Row::groupId, groupId);
  }
};
class UserExpTableMaster : public MasterTable<UserExpTableObzekt> {};

}
