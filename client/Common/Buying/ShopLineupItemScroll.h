#pragma once

// The rows of one lineup in a recycling list (shop/list). The premium-stone lineup has rows of its own,
// called M, and a legal notice below them; every other lineup has S rows.

#include "client/Common/Buying/ShopLineupItem.h"
#include "client/Common/Lists/GameObjectPool.h"
#include "client/Common/Lists/ListItemController.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

class ShopSkinFilterButton;

class ShopLineupItemScroll : public engine::Component, public IListItemEventReceiver {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  // Templates of a ShopLineupItemBase.
  std::string lineupItemS, lineupItemM;
  engine::Handle<engine::Object> lineupItemSContent, lineupItemMContent, line, button, buttonFund;
  engine::Handle<ListItemController> listItemControllerM, listItemControllerS;
  engine::Handle<GameObjectPool> gameObjectPoolM, gameObjectPoolS;
  // Only on the skin page.
  engine::Handle<ShopSkinFilterButton> filterButton;
  engine::Handle<engine::Object> noMatchText;
  FIELDS(scrollRect, lineupItemS, lineupItemM, lineupItemSContent, lineupItemMContent, line, button,
         buttonFund, listItemControllerM, listItemControllerS, gameObjectPoolM, gameObjectPoolS, filterButton,
         noMatchText)

  void OnClickFundSettlementLaw();
  void OnClickSpecifiedCommercialCodeTransactionLaw();
  OPERATIONS(OnClickFundSettlementLaw, OnClickSpecifiedCommercialCodeTransactionLaw)
  void BecameVisibleEvent(ListItemCornerstone* cornerstone, int32_t index) override;
  void BecameInvisibleEvent(ListItemCornerstone* cornerstone, int32_t index) override;

  void SetClickEvent(ShopRowAction action) { onClickEvent_ = std::move(action); }
  // The highest order first, through the filter if there is one.
  void Setup(const ShopDatum& data);
  // Exactly these rows.
  void Setup(std::vector<ShopLineupItemDatum> rows);
  void OnClick(const ShopLineupItemDatum& row) { onClickEvent_(row); }

private:
  GameObjectPool& Pool() const { return isDia_ ? *gameObjectPoolM : *gameObjectPoolS; }

  std::vector<ShopLineupItemDatum> data_;
  ShopRowAction onClickEvent_ = [](auto&) {};
  bool isDia_ = false;
};

}
