#pragma once

// The device's store. This machine has none, so ours stands in: it shows a purchase sheet, takes no money,
// and hands out signed receipts. A payment is an open transaction until the game confirms it. Open
// transactions are kept in the folder "Store", and their products carry the receipt again in every later run.

#include <optional>
#include <vector>

#include "base/Members.h"
#include "client/Api/Purchase/PlatformProducts.h"
#include "client/Api/Purchase/Product.h"
#include "engine/Core/Object.h"

namespace Vorn {

struct StoreSettings {
  static constexpr const char* Section = "Store";

  // The name of an InitializationFailureReason, or empty for a store that opens.
  base::Text Refusal = "";
  FIELDS(Refusal)
};

class Store;

// Called on the main thread, never inside the call that caused it.
class IStoreListener {
public:
  virtual ~IStoreListener() = default;
  virtual void OnInitializeFailed(InitializationFailureReason reason) = 0;
  // The transaction stays open until ConfirmPendingPurchase.
  virtual void ProcessPurchase(const Product& product) = 0;
  virtual void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) = 0;
  virtual void OnInitialized(Store& controller) = 0;
};

// What plays and tests order the store to do wrong.
struct StoreFaults {
  // The next payment fails with this reason.
  std::optional<PurchaseFailureReason> failure;
  // Payments are taken, but their delivery waits while this is set.
  bool holdsDeliveries = false;
  // The next payment is delivered twice.
  bool repeatsDelivery = false;
};

class Store : public engine::Component {
public:
  static inline StoreFaults Faults;

  // All products are consumable. The listener must outlive the store.
  static void Initialize(IStoreListener& listener, PlatformProducts products);

  const std::vector<Product>& Products() const { return products_; }
  // Null for an unknown id.
  Product* WithID(const std::string& id);
  // Shows the purchase sheet; ends in ProcessPurchase or OnPurchaseFailed.
  void InitiatePurchase(const Product& product) { Start(Sell(product)); }
  // Closes that product's transaction, unless it is closed already.
  void ConfirmPendingPurchase(const Product& product);

private:
  engine::Routine<> Open(PlatformProducts products);
  engine::Routine<> Sell(Product product);
  // Whether the player agrees to pay.
  engine::Routine<bool> Ask(Product product);
  std::optional<PurchaseFailureReason> Pay(Product& product);

  IStoreListener* listener_ = nullptr;
  std::vector<Product> products_;
};

}
