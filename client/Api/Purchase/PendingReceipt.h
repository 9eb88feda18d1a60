#pragma once

// Every receipt is written to a file before anything else happens to it. The file goes when the server has
// validated the receipt and the purchase is confirmed at the store.

#include <string_view>

#include "base/Members.h"
#include "base/Text.h"
#include "client/Api/Purchase/Product.h"
#include "core/Beit/Beitable.h"

namespace Vorn {

struct PendingReceipt {
  base::Text StoreSpecificId;
  base::Text ReceiptData;
  // 0 when the receipt arrived while no purchase was running.
  int64_t PurchasItemId = 0;
  FIELDS(StoreSpecificId, ReceiptData, PurchasItemId)
  BEITABLE()
};

class ProductExtension {
public:
  static constexpr const char* ReceiptDirName = "PendingReceipt";
  static constexpr const char* ReceiptExtension = ".br";

  // Does nothing without a receipt. Throws when the file can't be written; an older one then stays whole.
  static void SaveBeit(const Product& product, int64_t purchase_item_id);
  // Never fails.
  static void DeleteBeit(const Product& product);
  // Throws when one of the files can't be read.
  static base::List<PendingReceipt> LoadPendingBeitableReceipt();
  // The store-specific id without path separators, followed by `extension`.
  static std::string FileNameOf(const Product& product, std::string_view extension);
};

struct PurchasePrepareRequest {
  int64_t purchase_item_id = 0;

  base::List<uint8_t> ToJsonBytes() const;
};

}
