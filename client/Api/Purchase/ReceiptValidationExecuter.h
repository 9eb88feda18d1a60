#pragma once

// Has the game server validate a receipt, and tells the StoreListener the outcome. It lives on a persistent
// object, so a validation goes on when the screen that began the purchase has gone.

#include "client/Api/Purchase/Product.h"
#include "engine/Core/Object.h"

namespace Vorn {

class ReceiptValidationExecuter : public engine::Component {
public:
  static void CreateInstance() { Instance(); }
  static ReceiptValidationExecuter& Instance();

  // For the purchase that the player has just made.
  void ProcessReceiptValidation(const Product& product, int64_t purchase_item_id);
  // For a restored purchase.
  void ProcessPendingReceiptValidation(const Product& product);
  void ForceStop() { m_IsProcessReceiptValidation = false; }

  bool IsProcessReceiptValidation() const { return m_IsProcessReceiptValidation; }

private:
  engine::Routine<> PostReceipt(Product product, int64_t purchase_item_id);
  engine::Routine<> PostPendingReceipt(Product product);

  static inline engine::Handle<ReceiptValidationExecuter> m_Executer;
  bool m_IsProcessReceiptValidation = false;
};

}
