#pragma once

#include <cstdint>

#include "base/Text.h"

namespace Vorn {

// What the game wants to sell through the device's store.
struct PlatformProductItem {
  // By which the store knows it.
  base::Text product_id = "";
  int32_t price = 0;
  base::Text name = "";
};

struct PlatformProducts {
  base::List<PlatformProductItem> platform_products = base::List<PlatformProductItem>::Empty();

  base::List<base::Text> GetProductIdList() const {
    auto ids = base::List<base::Text>::Empty();
    for (auto& product : platform_products) ids.push_back(product.product_id);
    return ids;
  }
};

}
