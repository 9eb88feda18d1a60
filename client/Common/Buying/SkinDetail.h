#pragma once

// Two closer looks at skins on sale: a poster of one row, and the list of the skins in a set.

#include "client/Api/Shop/ShopDatum.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Dialogs/Dialog.h"
#include "client/Ui/Dialogs/DialogSetting.h"
#include "core/Cards/SkinUtility.h"
#include "engine/Ui/Image.h"

namespace Vorn {

struct SkinDetailDialogSetting : DialogSetting {
  base::Text Name, BannerAsset;
  // May be null.
  const SkinObzekt::Obzekt* Skin = nullptr;
};

class SkinDetailDialog : public Dialog {
public:
  static constexpr const char* Path = "Prefab/Common/Dialog/SkinDetailDialog";
  static SkinDetailDialog& Create();

  engine::Handle<engine::Label> productTitle, productName;
  engine::Handle<engine::Image> productImage;
  BASE(Dialog)
  FIELDS(productTitle, productName, productImage)

  void OnClickCloseButton() { Close(); }
  OPERATIONS(OnClickCloseButton)

  void SetUp(const base::Text& name, const base::Text& imageAsset, const SkinObzekt::Obzekt* skin);
};

class SkinDetailItem : public engine::Component {
public:
  engine::Handle<MultiIcon> icon;
  engine::Handle<engine::Label> categoryText, nameText;
  FIELDS(icon, categoryText, nameText)

  // Stays empty without a row.
  void Setup(const SkinObzekt::Obzekt* skin);
};

class SkinDetailDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> nameText;
  engine::Handle<engine::Object> content;
  // The template of a SkinDetailItem.
  std::string skinDetailItem;
  FIELDS(nameText, content, skinDetailItem)

  void Setup(const ShopLineupItemDatum& row);
};

}
