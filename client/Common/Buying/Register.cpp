#include "client/Common/Bars/Destinations.h"
#include "client/Common/Buying/BillingLimitation.h"
#include "client/Common/Buying/ShopBuyConfirmContent.h"
#include "client/Common/Buying/ShopDialog.h"
#include "client/Common/Buying/ShopLineupItemScroll.h"
#include "client/Common/Buying/SkinDetail.h"
#include "client/Common/Buying/SkinFilter.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Ui/Dialogs/DialogFactory.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

void RegisterCommonBuying() {
  Destinations::Register("ShopDialog", [](base::Any subject) {
    auto* completeBuy = subject.As<std::function<void()>>();
    ShopDialogContentManager::Open(completeBuy ? *completeBuy : nullptr);
  });
  DialogFactory::Register<SkinDetailDialogSetting>([](auto& setting) -> Dialog& {
    auto& dialog = SkinDetailDialog::Create();
    dialog.SetUp(setting.Name, setting.BannerAsset, setting.Skin);
    return dialog;
  });
  using engine::RegisterComponent;
  RegisterComponent<BillingLimitationBase>("BillingLimitationBase");
  RegisterComponent<BillingLimitationDialogContent>("BillingLimitationDialogContent");
  RegisterComponent<CharacterFilterToggle>("CharacterFilterToggle");
  RegisterComponent<FilterButtonBase::ButtonSetting>("FilterButtonSetting");
  RegisterComponent<FilterDialogConetnt>("FilterDialogConetnt");
  RegisterComponent<FilterToggle>("FilterToggle");
  RegisterComponent<ShopBuyButton>("ShopBuyButton");
  RegisterComponent<ShopBuyConfirmContent>("ShopBuyConfirmContent");
  RegisterComponent<ShopBuyLineupItemConfirmContent>("ShopBuyLineupItemConfirmContent");
  RegisterComponent<ShopDialogContent>("ShopDialogContent");
  RegisterComponent<ShopDialogContentManager>("ShopDialogContentManager");
  RegisterComponent<ShopLineupItem>("ShopLineupItem");
  RegisterComponent<ShopLineupItemS>("ShopLineupItemS");
  RegisterComponent<ShopLineupItemScroll>("ShopLineupItemScroll");
  RegisterComponent<ShopLineupSkinItem>("ShopLineupSkinItem");
  RegisterComponent<ShopSkinFilterButton>("ShopSkinFilterButton");
  RegisterComponent<SkinDetailDialog>("SkinDetailDialog");
  RegisterComponent<SkinDetailDialogContent>("SkinDetailDialogContent");
  RegisterComponent<SkinDetailItem>("SkinDetailItem");
}

}
