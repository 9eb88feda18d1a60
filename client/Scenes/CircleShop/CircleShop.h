#pragma once

// The selected circle's shop, a screen of the communication overlay. It shows the pages of the general shop
// with the circle's lineups, and a page that sells gachas for the members to share. Opened without bridge
// data, it fetches that itself and goes back when a call fails.

#include "client/Api/Gacha/GachaBridgeDatum.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Common/ShopPages/ShopContent.h"
#include "client/Common/ShopPages/ShopFooter.h"
#include "client/Common/ShopPages/ShopSetSkinContent.h"
#include "client/Scenes/CircleShop/Gacha/ShopGachaContent.h"

namespace Vorn {

struct CircleShopBridgeDatum {
  GachaStartBridgeDatum gachaStartBridge;
  ShopBridgeDatum::Lineups shopLinenupInfos;
};

class CircleShop : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  engine::Handle<Header> header;
  engine::Handle<ShopContent> shopContent;
  engine::Handle<ShopGachaContent> shopGachaContent;
  engine::Handle<ShopSetSkinContent> shopSetSkinContent;
  engine::Handle<ShopFooter> shopFooter;
  FIELDS(header, shopContent, shopGachaContent, shopSetSkinContent, shopFooter)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  // The header lies where the overlay has its buttons, so the footer's back button stands in for them.
  void OnLate() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnClickBack();
  OPERATIONS(OnClickBack)

  void ChangeLineup(const ShopDatum& datum);

private:
  engine::Routine<> Load() override;
  engine::Routine<> Open();
  // Empty when a call has failed.
  static engine::Routine<std::optional<CircleShopBridgeDatum>> Fetch(int64_t circleId);
  void SetUpPages();
  void InitializeShopData(const std::vector<ShopDatum>& lineups);

  std::optional<CircleShopBridgeDatum> bridgeDatum_;
  // Outside the overlay's canvas, so it is made and destroyed here.
  engine::Handle<ShopSetSkinModelRootController> skinModelRoot_;
};

}
