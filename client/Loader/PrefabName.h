/*
 * Holds the base folders of the models and the static functions that turn names into paths below
 * them. There is no state and no order of calls, so any thread may use them. The paths serve for
 * what is built in; published bundles are named elsewhere.
 */
#pragma once

// Where the models lie that come with the program.

#include <cstdint>
#include <string>

namespace Vorn {

struct PrefabName {
  static constexpr const char* CharaModelPathBase = "Model/Chara";
  static constexpr const char* EnemyModelPathBase = "Model/Enemy";
  static constexpr const char* TacticsCardModelPathBase = "Model/Tactics_Card";
  // The general, unique and ID-named weapons all get this base through ToWeaponPath, so a change
  // here moves the three together.
  static constexpr const char* WeaponModelPathBase = "Model/Weapon";
  static constexpr const char* EffectModelPathBase = "Effect/Prefabs";
  static constexpr const char* AccessoriesPathBase = "Model/Accessories";
  static constexpr const char* MapchipPathBase = "Model/Stage/Mapchip";

  static std::string ToCharaPath(const std::string& name, const std::string& costumeName);
  static std::string ToSpeciaPath(const std::string& name, const std::string& costumeName);
  static std::string ToVictoryPath(const std::string& name, const std::string& costumeName);
  static std::string ToEnemyPath(const std::string& name);
  static std::string ToTacticsCardPath(const std::string& name);
  // Takes a path below the weapon folder, not a bare name; the three functions that follow build
  // it.
  static std::string ToWeaponPath(const std::string& wpath);
  static std::string ToGeneralWeaponPath(const std::string& name);
  // `modelName` is the folder and `name` the file in it, so several weapons can share one folder.
  static std::string ToUniqueWeaponPath(const std::string& name, const std::string& modelName);
  static std::string ToIDNameWeaponPath(const std::string& name);
  static std::string ToAccessoriesPath(int64_t id);
  static std::string ToMapchipPath(const std::string& materialName, const std::string& name);
  static std::string ToEffectPath(const std::string& name);

  // The name with its costume, if it has one, and the same with only the part before the first "_".
  static std::string WithCostume(const std::string& name, const std::string& costumeName);
  static std::string StemWithCostume(const std::string& name, const std::string& costumeName);
};

}
