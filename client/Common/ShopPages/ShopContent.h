#pragma once

// The page of ordinary and VIP lineups: a shop front with its keeper, and the rows below (shop/goods).

#include "client/Common/Buying/ShopContentBase.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class ShopFooter;
class ShopLineupItemScroll;
class VipButton;

// The lineup's name and the time that it has left.
class ShopBanner : public engine::Component {
public:
  engine::Handle<engine::Image> bannerImage;
  engine::Handle<engine::Label> bannerText, termText;
  // Under the name, for a lineup without a banner.
  std::shared_ptr<engine::Sprite> defaultBannerSprite;
  FIELDS(bannerImage, bannerText, termText, defaultBannerSprite)

  void SetBanner(const ShopDatum& datum);
  void SetTermText(base::TimeSpan span);
};

class ShopCategoryHeader : public engine::Component {
public:
  engine::Handle<engine::Image> categoryImage, charaImage;
  engine::Handle<VipButton> vipButton;
  engine::Handle<ShopBanner> shopBanner;
  engine::Handle<engine::Label> charaSpeech;
  std::string vipHelpDialog = "account/VipHelp";
  FIELDS(categoryImage, charaImage, vipButton, shopBanner, charaSpeech, vipHelpDialog)

  void OnVipHelp();
  void OnClickSpecifiedCommercialCodeTransactionLaw();
  OPERATIONS(OnVipHelp, OnClickSpecifiedCommercialCodeTransactionLaw)

  // A picture that is missing leaves the one before it.
  void SetDatum(const ShopDatum& datum);
  void SetCategoryBg(const ShopDatum& datum);
  void SetCharacter(const ShopDatum& datum);
  void OnFrame() override;

private:
  // Of the lineup that is shown.
  std::optional<base::DateTimeOffset> endAt_;
};

class ShopContent : public ShopContentBase {
public:
  engine::Handle<ShopLineupItemScroll> itemScroll;
  // May be missing.
  engine::Handle<ShopCategoryHeader> categoryHeader;
  engine::Handle<ShopFooter> footer;
  BASE(ShopContentBase)
  FIELDS(itemScroll, categoryHeader, footer)

  void Initialize() override;
  void SetDatum(const ShopDatum& datum) override;
  void OnCompleteBuy();
};

}
