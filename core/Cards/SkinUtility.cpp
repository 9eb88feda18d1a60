/*
 * Sorts skins and weapons into categories and derives from them names, model joints and the hand
 * that holds a weapon. A skin's row gives its category through a number from 1 to 8 and its weapon
 * category through a text; the overloads that take a SkinInfo first look up the row and fall back
 * to None when it is missing. The weapon functions return a WeaponHandDatum with at most one hand
 * filled, so that several can be merged with UpdateDatum without erasing each other's hand.
 */
#include "core/Cards/SkinUtility.h"

#include "core/Master/MasterDataCollection.h"

namespace Vorn {

// Later calls win for a hand that both records name, so the order of merging matters.
void WeaponHandDatum::UpdateDatum(const WeaponHandDatum& datum) {
  if (!datum.LeftHandWeaponId.empty()) LeftHandWeaponId = datum.LeftHandWeaponId;
  if (!datum.RightHandWeaponId.empty()) RightHandWeaponId = datum.RightHandWeaponId;
}

// The test is on the hand's present weapon, not on the new id. With "12" on the left and nothing
// on the right, the ids "7" and "8" give "7" on the left and leave the right empty. An empty id
// clears a hand that was filled.
void WeaponHandDatum::UpdateDatum(const base::Text& leftId, const base::Text& rightId) {
  if (!LeftHandWeaponId.empty()) LeftHandWeaponId = leftId;
  if (!RightHandWeaponId.empty()) RightHandWeaponId = rightId;
}

SkinCategory SkinUtility::GetSkinCategory(const VORN::SkinInfo& info) {
  auto* row = MasterDataCollection::FindSkin(info.SkinId);
  return row ? GetSkinCategory(*row) : SkinCategory::None;
}

SkinCategory SkinUtility::GetSkinCategory(const Skin& row) {
  // The range check keeps the shift below within the single bits from Model to Aura. Number 1
  // becomes 1 << 0 = 1 (Model), 6 becomes 1 << 5 = 32 (Weapon), and 0 or 9 becomes None. Set, at
  // 256, therefore never comes from a row.
  bool isKnown = row.skinCategory >= 1 && row.skinCategory <= 8;
  return isKnown ? SkinCategory(1 << (row.skinCategory - 1)) : SkinCategory::None;
}

base::Text SkinUtility::GetSkinCategoryName(SkinCategory category) {
  if (category == SkinCategory::None || category == SkinCategory::All) return nullptr;
  auto name = base::EnumName(category);
  return name.empty() ? base::Text() : base::Text(name);
}

const char* SkinUtility::FindJoint(SkinCategory category) {
  switch (category) {
  case SkinCategory::Eye: return "Accs_Joint_Eye";
  case SkinCategory::Mouth: return "Accs_Joint_Mouth";
  case SkinCategory::Head: return "Accs_Joint_Head";
  // Tail and aura share the hip joint, so the joint alone does not tell which category hangs
  // there.
  case SkinCategory::Tail:
  case SkinCategory::Aura: return "Accs_Joint_Hip";
  case SkinCategory::Model:
  case SkinCategory::Weapon:
  case SkinCategory::SubWeapon:
  case SkinCategory::Set:
  case SkinCategory::All:
  case SkinCategory::None: break;
  }
  return nullptr;
}

base::Text SkinUtility::GetSkinListCategoryName(SkinCategory category) {
  switch (category) {
  case SkinCategory::Model: return "衣装";
  case SkinCategory::Eye: return "目";
  case SkinCategory::Mouth: return "口";
  case SkinCategory::Head: return "頭";
  case SkinCategory::Tail: return "腰";
  case SkinCategory::Weapon: return "武器";
  case SkinCategory::SubWeapon: return "サブ武器";
  case SkinCategory::Aura: return "オーラ";
  case SkinCategory::Set: return "セット";
  case SkinCategory::All: return "ALL";
  default: return nullptr;
  }
}

base::Text SkinUtility::GetSkinName(const VORN::SkinInfo& info) {
  auto* row = MasterDataCollection::FindSkin(info.SkinId);
  return row ? row->name : "";
}

auto SkinUtility::FindOutfit(const base::List<int64_t>& skinIds) -> const Skin* {
  const Skin* outfit = nullptr;
  for (int64_t id : skinIds) {
    auto* row = MasterDataCollection::FindSkin(id);
    // Ids without a row and skins of other categories are skipped, and the loop runs on after a
    // match so that a later costume replaces an earlier one.
    if (row && GetSkinCategory(*row) == SkinCategory::Model) outfit = row;
  }
  return outfit;
}

WeaponCategory SkinUtility::GetWeaponCategory(std::string_view name) {
  // The table's spelling has a slash, which no enumerator can have, so it is matched by hand. The
  // enumerator's own spelling is turned into None below, which leaves one accepted text for this
  // category.
  if (name == "Ax/hammer") return WeaponCategory::Axhammer;
  auto category = base::ParseEnum<WeaponCategory>(name, false);
  return category && category != WeaponCategory::Axhammer ? *category : WeaponCategory::None;
}

WeaponCategory SkinUtility::GetWeaponCategory(const VORN::SkinInfo& info) {
  auto* row = MasterDataCollection::FindSkin(info.SkinId);
  return row ? GetWeaponCategory(row->weaponType) : WeaponCategory::None;
}

WeaponHandDatum SkinUtility::GetWeaponHandDatum(const Skin& row) {
  return GetWeaponHandDatum(GetWeaponCategory(row.weaponType), std::to_string(row.modelId));
}

WeaponHandDatum SkinUtility::GetWeaponHandDatum(WeaponCategory category, const base::Text& modelId) {
  switch (category) {
  case WeaponCategory::None: return {};
  // These three are held in the left hand, all other known categories in the right. A bow on the
  // left leaves the right hand free for the arrow from GetSubWeaponHandDatum.
  case WeaponCategory::Bow:
  case WeaponCategory::Book:
  case WeaponCategory::Gatling: return {.LeftHandWeaponId = modelId};
  default: return {.RightHandWeaponId = modelId};
  }
}

WeaponHandDatum SkinUtility::GetSubWeaponHandDatum(const Skin& row) {
  return GetSubWeaponHandDatum(GetWeaponCategory(row.weaponType), std::to_string(row.modelId));
}

WeaponHandDatum SkinUtility::GetSubWeaponHandDatum(WeaponCategory category, const base::Text& modelId) {
  if (category != WeaponCategory::Bow) return {};
  return {.RightHandWeaponId = modelId};
}

}
