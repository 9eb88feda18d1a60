/*
 * Gathers the numeric model ids of one asset group for a unit, parsing them from its own texts or
 * looking up its skins in the master data.
 */
#include "core/Battle/UnitModels.h"

#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

base::List<int64_t> UnitModels::GetCategoryModelIds(const Unit* unit, SkinAssetBundleGroup checkCategory) {
  using Vorn::SkinCategory;
  // A null list means there is no unit; a group in which nothing is worn gives an empty one.
  if (!unit) return nullptr;
  auto ids = base::List<int64_t>::Empty();
  switch (checkCategory) {
  case SkinAssetBundleGroup::Model: ids.push_back(std::stoll(unit->ModelName)); break;
  case SkinAssetBundleGroup::Weapon:
    for (auto& weapon : {unit->LeftHandWeaponId, unit->RightHandWeaponId}) {
      // stoll throws on empty text; equal weapons in both hands give their id twice.
      if (!weapon.empty()) ids.push_back(std::stoll(weapon));
    }
    break;
  case SkinAssetBundleGroup::Accessories:
    for (int64_t id : unit->SkinIDs) {
      auto* skin = Vorn::MasterDataCollection::GetSkinInfo(id);
      if (!skin) continue;
      constexpr auto accessories =
          SkinCategory::Eye | SkinCategory::Mouth | SkinCategory::Head | SkinCategory::Tail;
      if (Has(accessories, Vorn::SkinUtility::GetSkinCategory(*skin))) ids.push_back(skin->modelId);
    }
    break;
  case SkinAssetBundleGroup::None: break;
  }
  return ids;
}

}
