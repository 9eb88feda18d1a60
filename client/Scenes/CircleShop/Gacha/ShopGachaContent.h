#pragma once

// The circle shop's page of gachas. Buying one lets the circle's members draw it from their chat for two
// hours. The page shows a gacha as the gacha scene does, with a button that buys it in place of the draw
// buttons.

#include "base/Event.h"
#include "client/Common/Buying/ShopContentBase.h"
#include "client/Common/GachaViews/GachaDrawButton.h"
#include "client/Common/GachaViews/GachaViewBase.h"

namespace Vorn {

class GachaExchangeFlow;
class GachaPreview;
class Header;

using ShopRow = VORN::Ref<ShopLineupItemDatum>;

class ShopGachaDrawButton : public GachaButtonFace {
public:
  BASE(GachaButtonFace)

  std::function<void(ShopRow)> onClickEvent = [](ShopRow) {};
  void OnClick() {
    if (_data) onClickEvent(_data);
  }
  OPERATIONS(OnClick)

  void SetDatum(ShopRow data);

private:
  ShopRow _data;
};

class ShopGachaViewBase : public GachaViewBase {
public:
  // Minutes for which a gacha is shared.
  static constexpr int32_t gachaExpirationTime = 120;

  engine::Handle<ShopGachaDrawButton> _gachaDrawButton;
  // Is told the ceiling count and the points after a purchase.
  engine::Handle<GachaExchangeFlow> exchange;
  // From here on a gacha may have been bought, also when the answer is lost.
  base::Event<> buying;
  // The player has been told why.
  base::Event<> purchaseFailed;
  BASE(GachaViewBase)
  FIELDS(_gachaDrawButton, exchange)

  void OnClickOpenSkinShop();
  OPERATIONS(OnClickOpenSkinShop)

  void Initialize() override;
  void SetDatum(Gacha datum) override;
  // By the lineup item, since several may sell one gacha.
  void OnClickBanner(const GachaBannerDatum& datum) override;

private:
  // Each step keeps the gacha whose button was pressed.
  void OnClickShopDraw(Gacha gacha);
  void BuyQuantityCheck(Gacha gacha);
  void OnPurchaseCheck(Gacha gacha);
  engine::Routine<> Purchase(Gacha gacha);
  // For a gacha that is sold for money. The circle shop lists none.
  void ProductBuyCheck(Gacha gacha);
  engine::Routine<> CompletePurchase(Gacha gacha);
  // Tells of the purchase.
  void Buy(Gacha gacha);
  engine::Routine<> RefreshExchange(Gacha gacha);
};

class ShopCharacterGachaView : public ShopGachaViewBase {
public:
  BASE(ShopGachaViewBase)
};

class ShopTacticsGachaView : public ShopGachaViewBase {
public:
  BASE(ShopGachaViewBase)
};

class ShopGachaContent : public ShopContentBase {
public:
  engine::Handle<ShopCharacterGachaView> _characterGachaView;
  engine::Handle<GachaPreview> preview;
  BASE(ShopContentBase)
  FIELDS(_characterGachaView, preview)

  // The bundles of the pictures that the page shows for these offers.
  static std::vector<std::string> BundlesOf(const GachaStartBridgeDatum& offers);
  // One gacha for each lineup item whose first inner item is a character gacha among the offers.
  static std::vector<VORN::Ref<GachaDatum>> ConvertToCharacterGachaData(const ShopDatum& lineup,
                                                                        const GachaStartBridgeDatum& offers);

  // Before Initialize. The preview of a gacha's cards hides the header.
  void SetGachas(const GachaStartBridgeDatum& bridgeDatum, engine::Handle<Header> header) {
    _bridgeDatum = bridgeDatum;
    header_ = header;
  }
  void Initialize() override;
  void SetDatum(const ShopDatum& datum) override;
  // Its rows are bought by the view's button.
  void OnClick(const ShopLineupItemDatum&) override {}

  // Open the exchange of that gacha's ceiling count, or of the gacha points.
  void OnClickExchangeShop(const GachaDatum& gacha);
  void OnClickExchangeAwakeShop();

private:
  // The exchange panel takes the place of the page, its figure and its background.
  void ShowPage(bool isShown);

  GachaStartBridgeDatum _bridgeDatum;
  engine::Handle<Header> header_;
};

}
