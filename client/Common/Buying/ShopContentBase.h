#pragma once

// The base of every shop page, with the flow that they share: the confirmation, the check that the player can
// pay, the purchase in the game or at the store, and the dialogs that tell how it went. The owner calls
// Initialize once, and SetDatum for each lineup that the page is to show.

#include "base/Event.h"
#include "client/Api/Purchase/Product.h"
#include "client/Api/Shop/ShopBridgeDatum.h"
#include "client/Api/Shop/ShopDatum.h"
#include "engine/Core/Object.h"

namespace Vorn {

class ShopContentBase : public engine::Component {
public:
  using ChangeLineupAction = std::function<void(VORN::ShopCategory, ShopSubCategory)>;

  // The template of the confirmation's body, a ShopBuyConfirmContentBase.
  std::string shopBuyConfirmContent = "shop/Confirm";
  FIELDS(shopBuyConfirmContent)

  // What is on sale may have changed: after each purchase, when the player has closed the dialog that reports
  // it, and after one that was refused.
  base::Event<> CompleteBuyCallback;

  virtual void Initialize() {}
  virtual void SetDatum(const ShopDatum& datum) { datum_ = datum; }
  // Asks whether to buy that row.
  virtual void OnClick(const ShopLineupItemDatum& itemDatum);

  // How the page asks its owner for the premium-stone lineup.
  void SetChangeLineupEvent(ChangeLineupAction action) { changeLineupAction_ = std::move(action); }

protected:
  // Empty until the page has shown a lineup.
  std::optional<ShopDatum> datum_;

private:
  void BuyQuantityCheck(const ShopLineupItemDatum& itemDatum);
  void OnPurchaseNotEnough(const ShopLineupItemDatum& itemDatum);
  engine::Routine<> BuyCheck(ShopLineupItemDatum itemDatum);
  void ProductBuyCheck(const ShopLineupItemDatum& datum);
  void OnCompletePurchase() { Start(CompletePurchase()); }
  engine::Routine<> CompletePurchase();
  static void OnFailurePurchase(PurchaseFailureReason reason);
  static void BuyFailure(PurchaseTryResult result);
  void Buy();

  ChangeLineupAction changeLineupAction_ = [](auto, auto) {};
};

}
