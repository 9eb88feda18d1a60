#pragma once

// Turns the server's lineups into what the screens show, and holds the shop's fixed texts.

#include "client/Api/Shop/ShopBridgeDatum.h"
#include "client/Api/Shop/ShopDatum.h"

namespace Vorn {

class ShopUtility {
public:
  // In each lineup the rows paid in the game come first, then the store products. A circle's shop sells none
  // of those.
  static std::vector<ShopDatum> ConvertData(const ShopBridgeDatum::Lineups& infos,
                                            VORN::ShopType shop = VORN::ShopType::General);

  // The server sends no sub-category: a word in the lineup's name tells it.
  static ShopSubCategory GetSubCategory(std::string_view shopName);
  // That word, or the name itself when it has none.
  static base::Text GetSubCategoryName(const base::Text& shopName);
  static base::Text GetCategoryName(VORN::ShopCategory category);
  static base::Text GetLimitTypeText(const ShopLineupItemDatum& datum);
  static base::Text GetRemainingTimeText(base::TimeSpan span);
  // The server gives wares that never end a term of many years, and no date is shown for those.
  static bool IsEndNear(base::TimeSpan left) { return left <= base::TimeSpan::FromDays(365); }
  // By the position of its button in the dialog.
  static VORN::AgeType GetAgeType(int32_t index);

  // How much the player has of what pays for the row, by the caches.
  static int64_t GetBalance(const ShopLineupItemDatum& datum);
};

}
