/*
 * Maps an item's subcategory text to one of three groups. Stamina and chest each have one exact
 * name, and everything else counts as common, so callers always get a usable group. The list of
 * known names serves only to log the unexpected ones.
 */
#pragma once

#include <algorithm>

#include "base/Enum.h"
#include "base/Log.h"
#include "core/Master/Items.h"

namespace Vorn {

ENUM(ItemSubCategoryGroup, Common, Stamina, Chest)

// Sorts items into those that are only kept, those that restore stamina, and chests.
struct ItemUtility {
  static constexpr std::string_view ItemSubCategoryType[] = {
      "playericon", "iconframe", "circleicon", "stamp",    "Enhancement", "Evolutionskill",
      "AwakenItem", "ticket",    "Event",      "flagment", "release key"};
  static constexpr std::string_view StamingItemType = "stamina", ChestItemType = "chest";

  static ItemSubCategoryGroup GetSubCategoryGroup(std::string_view subCategory) {
    if (subCategory == StamingItemType) return ItemSubCategoryGroup::Stamina;
    if (subCategory == ChestItemType) return ItemSubCategoryGroup::Chest;
    // Case matters: "ticket" passes quietly, while "Ticket" logs a warning and is still common.
    if (std::ranges::count(ItemSubCategoryType, subCategory) == 0) {
      base::Log::Warn("Not Support SubCategory => " + std::string(subCategory));
    }
    return ItemSubCategoryGroup::Common;
  }
  static ItemSubCategoryGroup GetSubCategoryGroup(const ItemObzekt::Obzekt& item) {
    return GetSubCategoryGroup(item.subCategory);
  }
  static bool IsCommon(std::string_view subCategory) {
    // Goes through the same lookup, so asking about an unknown name logs as well.
    return GetSubCategoryGroup(subCategory) == ItemSubCategoryGroup::Common;
  }
  static bool IsCommon(const ItemObzekt::Obzekt& item) { return IsCommon(item.subCategory); }
};

}
