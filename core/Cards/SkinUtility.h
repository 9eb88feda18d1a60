#pragma once

// Skins are what a card wears: a whole costume, a part of the face, an accessory, a weapon. The tables number
// their kinds; lists of kinds need them as bits.

#include "base/Enum.h"
#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

ENUM(SkinCategory, None = 0, Model = 1, Eye = 2, Mouth = 4, Head = 8, Tail = 16, Weapon = 32, SubWeapon = 64,
     Aura = 128, All = 255, Set = 256)
ENUM_FLAGS(SkinCategory)
ENUM(WeaponCategory, None, Katana, Sword, Rapier, LargeSword, Axhammer, Scythe, Gun, Bow, Book, Gatling, Wand,
     Odachi)

// Which weapon model each hand holds, in decimal. An empty text leaves that hand alone.
struct WeaponHandDatum {
  base::Text LeftHandWeaponId = "";
  base::Text RightHandWeaponId = "";

  // Lays another one over this.
  void UpdateDatum(const WeaponHandDatum& datum);
  // Gives the hands that this one occupies new weapons, and only those.
  void UpdateDatum(const base::Text& leftId, const base::Text& rightId);
};

class SkinUtility {
public:
  using Skin = SkinObzekt::Obzekt;

  static SkinCategory GetSkinCategory(const VORN::SkinInfo& info);
  static SkinCategory GetSkinCategory(const Skin& row);
  // The part of the model that a skin of this kind replaces; absent when there is none.
  static base::Text GetSkinCategoryName(SkinCategory category);
  // How lists of skins call the kind.
  static base::Text GetSkinListCategoryName(SkinCategory category);
  static base::Text GetSkinName(const VORN::SkinInfo& info);

  // By the word that the tables use.
  static WeaponCategory GetWeaponCategory(std::string_view name);
  static WeaponCategory GetWeaponCategory(const VORN::SkinInfo& info);
  // The weapon in the hand that holds such a one.
  static WeaponHandDatum GetWeaponHandDatum(const Skin& row);
  static WeaponHandDatum GetWeaponHandDatum(WeaponCategory category, const base::Text& modelId);
  // The second weapon; only archers have one.
  static WeaponHandDatum GetSubWeaponHandDatum(const Skin& row);
  static WeaponHandDatum GetSubWeaponHandDatum(WeaponCategory category, const base::Text& modelId);
};

}
