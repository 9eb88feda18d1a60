#pragma once

// Skins are what a card wears: a whole costume, a part of the face, an accessory, a weapon. The tables number
// the categories from 1 to 8; here each is one bit, so that one value can stand for several categories.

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

  // Takes over the weapon of each hand for which `datum` names one.
  void UpdateDatum(const WeaponHandDatum& datum);
  // Replaces the weapon of each hand for which this record names one.
  void UpdateDatum(const base::Text& leftId, const base::Text& rightId);
};

class SkinUtility {
public:
  using Skin = SkinObzekt::Obzekt;

  static SkinCategory GetSkinCategory(const VORN::SkinInfo& info);
  static SkinCategory GetSkinCategory(const Skin& row);
  // The name of the model part that a skin of this category replaces; null when there is none.
  static base::Text GetSkinCategoryName(SkinCategory category);
  // The joint of a figure on which a skin of this category hangs; null for costumes and weapons.
  static const char* FindJoint(SkinCategory category);
  // The category's label in lists of skins.
  static base::Text GetSkinListCategoryName(SkinCategory category);
  static base::Text GetSkinName(const VORN::SkinInfo& info);
  // The costume among what a card wears, the last one if there are several; null when it wears its own.
  static const Skin* FindOutfit(const base::List<int64_t>& skinIds);

  // `name` is the text in the column `weaponType`.
  static WeaponCategory GetWeaponCategory(std::string_view name);
  static WeaponCategory GetWeaponCategory(const VORN::SkinInfo& info);
  // Puts the model into the hand that holds a weapon of this category.
  static WeaponHandDatum GetWeaponHandDatum(const Skin& row);
  static WeaponHandDatum GetWeaponHandDatum(WeaponCategory category, const base::Text& modelId);
  // The same for a second weapon. Only bows have one: the arrow.
  static WeaponHandDatum GetSubWeaponHandDatum(const Skin& row);
  static WeaponHandDatum GetSubWeaponHandDatum(WeaponCategory category, const base::Text& modelId);
};

}
