#pragma once

#include <cstdint>

#include "base/Text.h"

namespace Vorn {

// A card in numbers, as the screens show them.
struct CharacterParameter {
  int32_t Level = 0;
  int32_t Hitpoint = 0;
  int32_t Attack = 0;
  int32_t PhysicalDefense = 0;
  int32_t ForceDefense = 0;
  int32_t AttackSpeed = 0;      // milliseconds between two attacks
  int32_t Cost = 0;             // thousandths
  int32_t ResurrectionTime = 0; // milliseconds
  int64_t Exp = 0;
  int32_t EvolutionCount = 0;
  base::List<int32_t> Skils = base::List<int32_t>::Empty(); // levels
  int32_t BlockCount = 0;

  int64_t TotalStrength() const;
};

// Some pieces of an item that a step of growth takes.
struct GrowthResource {
  base::Text ContentType = "";
  int64_t ContentId = 0;
  int64_t Amount = 0;
};
using EvolutionResource = GrowthResource;
using AwakeResource = GrowthResource;
using SkillEnhanceResource = GrowthResource;

// What a step of growth takes in all.
struct GrowthCost {
  base::List<GrowthResource> resources = base::List<GrowthResource>::Empty();
  int64_t gold = 0;

  // Of a row of EvolutionRecipes or SkillLevelUpRecipes.
  template <class Recipe> static GrowthCost Of(const Recipe& recipe) {
    GrowthCost cost{.gold = recipe.cost};
    for (auto& [id, amount] : recipe.Resources()) {
      if (id) cost.resources.push_back({.ContentId = id, .Amount = amount});
    }
    return cost;
  }
};

}
