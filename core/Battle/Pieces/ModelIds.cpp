/*
 * Collects the model ids of a dressed unit, taking body and weapons from the texts that
 * Unit::Dress wrote and accessories from the unit's skins.
 */
#include "core/Battle/Pieces/ModelIds.h"

#include "base/ParseNumber.h"
#include "core/Battle/Texts.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

base::List<int64_t> GetCategoryModelIds(const Unit* unit, SkinAssetBundleGroup checkCategory) {
  // No unit gives a null list, a unit without matching models an empty one.
  if (!unit) return nullptr;
  auto ids = base::List<int64_t>::Empty();
  auto add = [&](const base::Text& id) {
    // Texts without a number are skipped, such as the empty ModelName of a unit without a model.
    if (auto number = base::ParseNumber<int64_t>(id)) ids.push_back(*number);
  };
  if (checkCategory == SkinAssetBundleGroup::Model) {
    add(unit->ModelName);
  } else if (checkCategory == SkinAssetBundleGroup::Weapon) {
    add(unit->LeftHandWeaponId);
    add(unit->RightHandWeaponId);
  } else if (checkCategory == SkinAssetBundleGroup::Accessories) {
    using enum Vorn::SkinCategory;
    for (int64_t id : unit->SkinIDs) {
      auto* skin = Vorn::MasterDataCollection::GetSkinInfo(id);
      if (skin && int32_t(Vorn::SkinUtility::GetSkinCategory(*skin) & (Eye | Mouth | Head | Tail)))
        ids.push_back(skin->modelId);
    }
  }
  return ids;
}

}
