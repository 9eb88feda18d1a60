/*
 * Puts together the paths under which models are looked up, by joining a base folder from the
 * header with the names of a model and its costume. This is plain string building: nothing is
 * checked against the disk or an archive, so a path for a model that doesn't exist looks like any
 * other. The callers have to cope with a path that leads nowhere.
 */
#include "client/Loader/PrefabName.h"

#include <fmt/format.h>

namespace Vorn {

std::string PrefabName::WithCostume(const std::string& name, const std::string& costumeName) {
  return costumeName.empty() ? name : name + "_" + costumeName;
}
// "knight_01" with costume "02" gives "knight_02", where WithCostume gives "knight_01_02". Without
// a "_" find returns npos, and substr then keeps the whole name.
std::string PrefabName::StemWithCostume(const std::string& name, const std::string& costumeName) {
  return WithCostume(name.substr(0, name.find('_')), costumeName);
}

std::string PrefabName::ToCharaPath(const std::string& name, const std::string& costumeName) {
  auto full = WithCostume(name, costumeName);
  return fmt::format("{}/{}/Prefabs/{}", CharaModelPathBase, full, full);
}
std::string PrefabName::ToSpeciaPath(const std::string& name, const std::string& costumeName) {
  // The folder carries the full name, the file just the stem: "knight_01" with "02" gives
  // "Model/Chara/knight_01_02/Prefabs/knight_02_Special_01".
  return fmt::format("{}/{}/Prefabs/{}_Special_01", CharaModelPathBase, WithCostume(name, costumeName),
                     StemWithCostume(name, costumeName));
}
std::string PrefabName::ToVictoryPath(const std::string& name, const std::string& costumeName) {
  return fmt::format("{}/{}/Prefabs/{}_Victory_01", CharaModelPathBase, WithCostume(name, costumeName),
                     StemWithCostume(name, costumeName));
}
std::string PrefabName::ToEnemyPath(const std::string& name) {
  return fmt::format("{}/{}/{}", EnemyModelPathBase, name, name);
}
std::string PrefabName::ToTacticsCardPath(const std::string& name) {
  return fmt::format("{}/{}/Prefabs/{}", TacticsCardModelPathBase, name, name);
}
std::string PrefabName::ToWeaponPath(const std::string& wpath) {
  return fmt::format("{}/{}", WeaponModelPathBase, wpath);
}
std::string PrefabName::ToGeneralWeaponPath(const std::string& name) {
  return ToWeaponPath(fmt::format("General_Weapon/{}/Prefabs/{}", name, name));
}
std::string PrefabName::ToUniqueWeaponPath(const std::string& name, const std::string& modelName) {
  return ToWeaponPath(fmt::format("Unique_Weapon/{}/Prefabs/{}", modelName, name));
}
std::string PrefabName::ToIDNameWeaponPath(const std::string& name) {
  return ToWeaponPath(fmt::format("{}/{}", name, name));
}
std::string PrefabName::ToAccessoriesPath(int64_t id) {
  return fmt::format("{}/{}/name", AccessoriesPathBase, id);
}
std::string PrefabName::ToMapchipPath(const std::string& materialName, const std::string& name) {
  // The material names the folder and also begins the file name, with nothing between it and
  // `name`: "grass" and "01" end in "grass/Prefabs/grass01".
  return fmt::format("{}/{}/Prefabs/{}{}", MapchipPathBase, materialName, materialName, name);
}
std::string PrefabName::ToEffectPath(const std::string& name) { return EffectModelPathBase + name; }

}
