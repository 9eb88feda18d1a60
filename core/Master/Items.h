#pragma once

// Everything that can be held, bought or opened.

#include "core/Master/Table.h"

// An item; stamps, player icons, icon frames and circle icons are items too.
struct ItemObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text imageId, name, description;
    int64_t salePrice = 0;
    base::Text mainCategory;
    base::Text subCategory; // the box that it lies in
    base::Text stampCategory;
    // CircleIcon, Stamina, Stamp, Enhancement, PlayerIcon, IconFrame or another
    base::Text type;
    int32_t effectKind = 0;
    int64_t effectValue1 = 0; // the stamina or the experience that it gives
    int64_t effectValue2 = 0;
    bool isTreat = false;
    bool isGift = false; // may be given to others
    int32_t rarity = 0;
    FIELDS(id, imageId, name, description, salePrice, mainCategory, subCategory, stampCategory, type,
           effectKind, effectValue1, effectValue2, isTreat, isGift, rarity)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ItemObzekt";
};

// What the stores of the platforms sell.
struct PlatformProductObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text platform;  // Google or Apple
    base::Text productId; // the store's own id
    base::Text name, description;
    int32_t price = 0;
    int32_t paidPoint = 0, freePoint = 0;
    FIELDS(id, platform, productId, name, description, price, paidPoint, freePoint)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "PlatformProductObzekt";
};

// A treasure chest.
struct ChestItemObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text imageId, name;
    int64_t lineupGroupId = 0;
    FIELDS(id, imageId, name, lineupGroupId)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ChestItemObzekt";
};

// What may lie in a chest.
struct ChestLineupItemObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    base::Text contentType;
    int64_t contentId = 0;
    int32_t contentQuantity = 0;
    int32_t weight = 0;
    FIELDS(id, groupId, contentType, contentId, contentQuantity, weight)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "ChestLineupItemObzekt";
};

namespace Vorn {

// The game plays the part of an Android phone.
inline constexpr const char* DeviceStore = "Google";

class ItemMaster : public MasterTable<ItemObzekt> {
public:
  // Rows without a type are found by an absent text only.
  base::List<const Row*> FindItemsByType(const base::Text& type) const {
    auto rows = Select(&Row::type, type);
    if (!rows.IsNull()) std::erase_if(rows, [&](auto* row) { return row->type.IsNull() != type.IsNull(); });
    return rows;
  }
};
class PlatformProductMaster : public MasterTable<PlatformProductObzekt> {
public:
  // Those of one store; none, and never an absent list, while the table isn't filled.
  base::List<const Row*> GetPlatformProducts(const base::Text& platform = DeviceStore) const {
    auto products = Select(&Row::platform, platform);
    return products.IsNull() ? base::List<const Row*>::Empty() : products;
  }
};
class ChestItemMaster : public MasterTable<ChestItemObzekt> {};
class ChestLineupItemMaster : public MasterTable<ChestLineupItemObzekt> {};

}
