#pragma once

// Runs the exchanges for a host of the exchange panel, the gacha scene or the circle shop: it confirms, calls
// the server, writes the new balances into the host's bridge datum and tells the outcome. It lies on the
// panel's object.
//
//   flow->Initialize(bridgeDatum, [this] { BackGachaContent(); });
//   flow->OpenExchangeShop(gachaId);

#include "client/Api/Gacha/GachaBridgeDatum.h"
#include "client/Common/GachaViews/GachaExchangeShopContent.h"

namespace Vorn {

class GachaExchangeFlow : public engine::Component {
public:
  // The datum's records are shared with the host. `back` runs when the player has left the panel.
  void Initialize(const GachaStartBridgeDatum& datum, std::function<void()> back);
  // Both show the panel.
  void OpenExchangeShop(int64_t gachaId);
  void OpenExchangeGachaPointShop();
  // A negative value keeps the old one.
  void UpdateExchange(int64_t gachaId, int64_t newCount, int64_t newPoint);
  void UpdateExchangeGachaPoint(int64_t point);
  // The points are the same in all shops, and may have been spent in another one while this lay below it.
  engine::Routine<> RefreshGachaPoint();

  // A banner in the panel leads to its gacha's exchange.
  void OnClickBannerExchangeShop(const GachaBannerDatum& datum) { OpenExchangeShop(datum.Id); }

private:
  GachaExchangeShopContent& Panel() const { return *Owner().Get<GachaExchangeShopContent>(); }
  void OnClickExchange(ExchangeItemRef itemInfo, ExchangeInfoRef info);
  void OnClickExchangeGachaPoint(PointItemRef info);
  engine::Routine<> ExchangeGachaCount(ExchangeItemRef itemInfo, ExchangeInfoRef info);
  engine::Routine<> ExchangeGachaPoint(PointItemRef info, std::string name);
  static void OnFixExchange(const std::string& name);

  GachaStartBridgeDatum datum_;
  // What the panel shows; else a ceiling count.
  bool showsPoints_ = false;
};

}
