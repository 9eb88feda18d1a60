#pragma once

#include "base/Enum.h"
#include "core/Battle/Pieces/Unit.h"

namespace Battle {

// The kinds of files that a unit's figure is put together from.
ENUM(SkinAssetBundleGroup, None, Model, Accessories, Weapon)

// The ids of the models of one kind that a unit wears, so that they can be fetched before it is shown.
base::List<int64_t> GetCategoryModelIds(const Unit* unit, SkinAssetBundleGroup checkCategory);

}
