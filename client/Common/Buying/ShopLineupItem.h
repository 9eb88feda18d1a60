#pragma once

// The rows of a lineup list and their price. A tap on a row that can be bought goes to its page.

#include "client/Api/Shop/ShopDatum.h"
#include "client/Common/Icons/MultiIcon.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

using ShopRowAction = std::function<void(const ShopLineupItemDatum&)>;

// Slot i shows what the row grants in place i; the other slots are hidden.
void ShowInnerItems(const std::vector<engine::Handle<MultiIcon>>& slots, const ShopLineupItemDatum& row);

class ShopBuyButton : public engine::Component {
public:
  engine::Handle<engine::Image> purchaseItemImage;
  std::shared_ptr<engine::Sprite> diaItemImage, coinImage;
  engine::Handle<engine::Label> priceText;
  FIELDS(purchaseItemImage, diaItemImage, coinImage, priceText)

  void SetPrice(const ShopLineupItemDatum& row);

private:
  std::shared_ptr<engine::Sprite> IconOf(const ShopLineupItemDatum& row) const;
};

class ShopLineupItemBase : public engine::Component {
public:
  engine::Handle<engine::Image> lineupItemImage;
  engine::Handle<ShopBuyButton> shopBuyButton;
  // May be missing.
  engine::Handle<engine::Label> nameText;
  FIELDS(lineupItemImage, shopBuyButton, nameText)

  void OnClick();
  OPERATIONS(OnClick)

  virtual void Setup(const ShopLineupItemDatum& row);
  void SetClickEvent(ShopRowAction action) { onClickEvent_ = std::move(action); }

  virtual bool IsEnable() const { return true; }

protected:
  ShopLineupItemDatum datum_;

private:
  ShopRowAction onClickEvent_ = [](auto&) {};
};

class ShopLineupSkinItem : public ShopLineupItemBase {
public:
  BASE(ShopLineupItemBase)

  void Setup(const ShopLineupItemDatum& row) override;
};

// With its limit, the time left, and the marks for hot and sold out.
class ShopLineupItem : public ShopLineupItemBase {
public:
  engine::Handle<engine::Object> hotIconImage, soldOutImageObject, recommendObject, limitedObject;
  engine::Handle<engine::Label> recommendText, limitedText, termText;
  BASE(ShopLineupItemBase)
  FIELDS(hotIconImage, soldOutImageObject, recommendObject, limitedObject, recommendText, limitedText,
         termText)

  void Setup(const ShopLineupItemDatum& row) override;
  bool IsEnable() const override { return !datum_.IsSoldOut; }
  void OnFrame() override { ShowTerm(); }

private:
  void ShowTerm();
};

// With the icons of what it grants, too.
class ShopLineupItemS : public ShopLineupItem {
public:
  std::vector<engine::Handle<MultiIcon>> lineupInnerItems;
  // The first three icons, and the others.
  engine::Handle<engine::Object> lineupInnerItemUpperGroup, lineupInnerItemBottomGroup;
  engine::Handle<engine::Button> skinDetailButton;
  BASE(ShopLineupItem)
  FIELDS(lineupInnerItems, lineupInnerItemUpperGroup, lineupInnerItemBottomGroup, skinDetailButton)

  void OpenSkinDialog();
  OPERATIONS(OpenSkinDialog)

  void Setup(const ShopLineupItemDatum& row) override;
};

}
