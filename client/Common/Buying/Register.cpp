/*
 * Connects the buying dialogs and shop rows to the rest of the client. It adds the "store" order
 * for plays, the "ShopDialog" destination, the factory that turns a skin setting into a dialog,
 * and the component types under their names. The orders only set fields of Store::Faults and make
 * no payment themselves.
 */
#include "client/Api/Purchase/Store.h"
#include "client/Common/Buying/BillingLimitation.h"
#include "client/Common/Buying/ShopBuyConfirmContent.h"
#include "client/Common/Buying/ShopDialog.h"
#include "client/Common/Buying/ShopLineupItemScroll.h"
#include "client/Common/Buying/SkinDetail.h"
#include "client/Common/Buying/SkinFilter.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Frame/ModuleCommands.h"
#include "client/Ui/Dialogs/DialogFactory.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

// What plays can order the store to do wrong:
//
//   store fail REASON   the next payment fails with that PurchaseFailureReason
//   store hold          payments are taken but not delivered, until "store release"
//   store repeat        the next payment is delivered twice
static engine::Routine<> OrderStore(engine::DriveLine line) {
  auto order = line.Word(0);
  if (order == "fail") {
    // The reason must be spelled as in the enum, since nothing here falls back to a default.
    Store::Faults.failure = base::ParseEnum<PurchaseFailureReason>(line.Word(1)).value();
  } else if (order == "repeat") {
    Store::Faults.repeatsDelivery = true;
  } else if (order == "hold" || order == "release") {
    // One flag serves both orders: "hold" sets it and "release" clears it, so repeating either
    // changes nothing.
    Store::Faults.holdsDeliveries = order == "hold";
  } else {
    // A misspelt order fails the play instead of passing unnoticed.
    throw engine::DriveFailure("the store knows no such order");
  }
  // Nothing is awaited here, and this statement is what makes the function a coroutine that can
  // return a Routine.
  co_return;
}

void RegisterCommonBuying() {
  ModuleCommands::Register("store", [](engine::Drive&, engine::DriveLine line) { return OrderStore(line); });
  Destinations::Register("ShopDialog", [](base::Any subject) {
    // The subject may hold something other than a callback. The pointer is then null, and the
    // dialog opens without one.
    auto* completeBuy = subject.As<std::function<void()>>();
    ShopDialogContentManager::Open(completeBuy ? *completeBuy : nullptr);
  });
  // ShopLineupItemS::OpenSkinDialog hands over only a setting, and this builds the dialog for such
  // a setting.
  DialogFactory::Register<SkinDetailDialogSetting>([](auto& setting) -> Dialog& {
    auto& dialog = SkinDetailDialog::Create();
    dialog.SetUp(setting.Name, setting.BannerAsset, setting.Skin);
    return dialog;
  });
  using engine::RegisterComponent;
  // The names equal the class names, except for the nested ButtonSetting. ShopContentBase,
  // ShopLineupItemBase and ShopBuyConfirmContentBase are not in this list, only types derived from
  // them.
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
