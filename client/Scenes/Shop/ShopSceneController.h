#pragma once

// The scene "Shop": one page for each lineup of the general shop, chosen in the footer. It opens with a
// ShopBridgeDatum. It is left for home when the player won't register an age bracket, and after a failed
// call: prices, stock and balances are then fetched anew before the player can buy again.

#include "client/Common/Buying/ShopContentBase.h"
#include "client/Frame/SceneBase.h"

namespace Vorn {

class BillingLimitationBase;
class Header;
class ShopContent;
class ShopFooter;
class ShopLineupItemScroll;
class ShopSetSkinContent;
class ShopSetSkinModelRootController;

// The page of single skins.
class ShopSkinContent : public ShopContentBase {
public:
  engine::Handle<ShopLineupItemScroll> itemScroll;
  BASE(ShopContentBase)
  FIELDS(itemScroll)

  void Initialize() override;
  void SetDatum(const ShopDatum& datum) override;
};

class ShopSceneController : public SceneBase {
public:
  engine::Handle<Header> header;
  engine::Handle<ShopContent> shopContent;
  engine::Handle<ShopSkinContent> shopSkinContent;
  engine::Handle<ShopSetSkinContent> shopSetSkinContent;
  engine::Handle<ShopFooter> shopFooter;
  engine::Handle<ShopSetSkinModelRootController> skinModelRoot;
  engine::Handle<engine::Object> notOpenImageObject;
  engine::Handle<BillingLimitationBase> billingLimitationBase;
  FIELDS(header, shopContent, shopSkinContent, shopSetSkinContent, shopFooter, skinModelRoot,
         notOpenImageObject, billingLimitationBase)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void WebApiFailedDialogCloseAction() override;
  void FailureDialogClosed() override { WebApiFailedDialogCloseAction(); }
  void CompleteRestorePurchaseDialogCloseAction() override;
  void OnSeenAgain() override;

  void InitializeShopData();
  void ChangeLineup(const ShopDatum& datum);
  void ChangeLineupCategory(VORN::ShopCategory category, ShopSubCategory subCategory);
  void CloseBillingLimitation();

private:
  void ListupSetModel(const ShopLineupItemDatum& row);
  engine::Routine<> RefreshAfterRestoration();

  std::optional<ShopSelectLineup> selectLineup_;
  std::vector<ShopDatum> shopDatum_;
};

}
