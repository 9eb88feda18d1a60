#pragma once

// The bodies of the dialog that asks whether to buy a row.

#include "client/Api/Shop/ShopDatum.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The row's name, what it grants, and its limit.
class ShopBuyConfirmContentBase : public DialogContent {
public:
  std::vector<engine::Handle<MultiIcon>> icons;
  engine::Handle<engine::Label> shopName, optionText;
  FIELDS(icons, shopName, optionText)

  // `datum` is the lineup that holds the row.
  virtual void Setup(const ShopLineupItemDatum& itemDatum, const ShopDatum& datum);
};

class ShopBuyConfirmContent : public ShopBuyConfirmContentBase {
public:
  BASE(ShopBuyConfirmContentBase)
};

// Also the picture, the end of the sale, and stock and balance before and after.
class ShopBuyLineupItemConfirmContent : public ShopBuyConfirmContentBase {
public:
  enum class EShopDisplayType { Select, VIP, None };

  // Its parent is its frame.
  engine::Handle<engine::Image> shopImage;
  engine::Handle<engine::Label> shopLimitTime, resourceText, selectItemText, vipLimitText, buyText;
  engine::Handle<engine::Button> lawButton, addItemButton, subItemButton;
  engine::Handle<CaptionLabel> remainLabel, useLabel;
  engine::Handle<engine::Object> itemListObject, upperObject, bottomObject, footerObject,
      selectItemQuantityObject, vipLimitObject, blankObject;
  engine::Handle<MultiIcon> resourceIcon;
  BASE(ShopBuyConfirmContentBase)
  FIELDS(shopImage, shopLimitTime, resourceText, selectItemText, vipLimitText, buyText, lawButton,
         addItemButton, subItemButton, remainLabel, useLabel, itemListObject, upperObject, bottomObject,
         footerObject, selectItemQuantityObject, vipLimitObject, blankObject, resourceIcon)

  void Setup(const ShopLineupItemDatum& itemDatum, const ShopDatum& datum) override;
  void SetShopDisplay(EShopDisplayType type, bool isLimited);
  void SetValue(int32_t value) { selectItemText->SetText(std::to_string(value)); }

  // Of the stepper, which no purchase reads.
  int32_t CurrentItemQuantity() const { return currentItemQuantity_; }
  engine::Vec2 GetImageSize() const { return engine::Vec2(isShopContent_ ? 220.f : 288.f); }

private:
  void ListenToButtons(int32_t limitedCount);
  void ShowPayment(const ShopLineupItemDatum& itemDatum);

  int32_t currentItemQuantity_ = 1;
  bool isShopContent_ = false;
};

}
