#pragma once

#include "base/Enum.h"
#include "core/Battle/Unit.h"

namespace Battle {

// Models that are published in one folder.
ENUM(SkinAssetBundleGroup, None, Model, Accessories, Weapon)

struct UnitModels {
  // What a unit wears of that group. Absent without a unit.
  static base::List<int64_t> GetCategoryModelIds(const Unit* unit, SkinAssetBundleGroup checkCategory);
};

}
