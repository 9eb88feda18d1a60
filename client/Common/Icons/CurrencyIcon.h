/*
 * Picks a currency's picture from a list whose order is fixed by position, and hands it to the
 * base icon.
 */
#pragma once

#include <vector>

#include "client/Common/Icons/QuantityIcon.h"

namespace Vorn {

// An amount of money (parts/currency-icon).
class CurrencyIcon : public QuantityIcon {
public:
  // Of "Gem", "Gold" and "GachaGem".
  std::vector<std::shared_ptr<engine::Sprite>> sprites;
  BASE(QuantityIcon)
  FIELDS(sprites)

  void SetUp(std::string_view contentType) { SetImage(GetSprite(contentType)); }
  std::shared_ptr<engine::Sprite> GetSprite(std::string_view contentType) const {
    // An unknown type gets the list's own size as its index, so the check below turns it into
    // null, just as it does when the list is too short.
    std::size_t index = contentType == "Gem"        ? 0
                        : contentType == "Gold"     ? 1
                        : contentType == "GachaGem" ? 2
                                                    : sprites.size();
    return index < sprites.size() ? sprites[index] : nullptr;
  }
};

}
