#pragma once

// The proof that a store product was paid for. The store writes and signs it, the client passes it on in
// Base64, and the game server grants the product only when the signature holds.
//
//   auto text = StoreReceipt{"order-1", "vorn.stone.60"}.Sign();
//   auto receipt = StoreReceipt::Verify(StoreReceipt::Encode(text));

#include <optional>
#include <string>
#include <string_view>

#include "base/Members.h"
#include "base/Text.h"

namespace Vorn {

struct ReceiptSettings {
  static constexpr const char* Section = "Receipt";

  // Shared by the store and the game server.
  base::Text Key = "vorn-local-store";
  FIELDS(Key)
};

struct StoreReceipt {
  // Unique for each payment.
  std::string orderId;
  std::string productId;

  // The text that the store hands out.
  std::string Sign() const;
  // That text as it travels: standard Base64 with padding.
  static std::string Encode(std::string_view text);
  // Empty when `encoded` is not a receipt of our store.
  static std::optional<StoreReceipt> Verify(std::string_view encoded);
};

}
