/*
 * Opens the premium-stone shop as a dialog over any screen. A fresh manager loads the general
 * lineups, keeps those for stones, shows the first in a scroll list and sends taps into the
 * purchase flow inherited from ShopContentBase. The age bracket is checked last, with the shop
 * already open.
 */
#include "client/Common/Buying/ShopDialog.h"

#include <algorithm>

#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Account/VipHelpDialog.h"
#include "client/Common/Buying/BillingLimitation.h"
#include "client/Common/Buying/ShopLineupItemScroll.h"
#include "client/Common/Buying/ShopPictures.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

void OpenVipHelp(const std::string& bodyTemplate) {
  auto& body = Instantiate<VipHelpDialog>(bodyTemplate);
  body.Initialize();
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("VIPヘルプ", {{0, "戻る", ButtonType::Negative}}),
                                        body);
}

// Defined here because the header only declares ShopLineupItemScroll, and the handle needs the
// full type.
ShopLineupItemScroll& ShopDialogContent::ItemScroll() const { return *scroll; }

void ShopDialogContentManager::Open(std::function<void()> completeBuy) {
  static engine::Handle<ShopDialogContentManager> manager;
  // The static handle outlasts each call, and its manager may have been destroyed in the meantime,
  // hence the test.
  if (manager.Lives()) manager->Owner().Destroy();
  manager = Instantiate<ShopDialogContentManager>("shop/StoneShop");
  // Added before the dialog is created, so that no purchase can come before the listener.
  if (completeBuy) manager->CompleteBuyCallback.Add(std::move(completeBuy));
  manager->CreateShopDialog();
}

engine::Routine<> ShopDialogContentManager::LoadAndOpen() {
  // Optional so that it can end at reset() while the routine goes on. An early return ends it too.
  std::optional<Loading> busy;
  busy.emplace();
  auto infos = co_await ShopSceneApi::ListShopLinenup(VORN::ShopType::General);
  if (!infos) co_return;
  auto lineups = ShopUtility::ConvertData(*infos);
  std::erase_if(
      lineups, [](auto& lineup) { return ShopUtility::GetSubCategory(lineup.Name) != ShopSubCategory::Dia; });
  // Comes after the filter, so that bundles are fetched only for the lineups that stay.
  co_await FetchShopBundles(lineups);
  busy.reset();
  if (lineups.empty()) co_return;

  auto& body = Instantiate<ShopDialogContent>(dialog);
  // OnClick passes this lineup to the confirmation, so it is set before the list can take a tap.
  SetDatum(lineups.front());
  body.ItemScroll().SetClickEvent(Bound(*this, [this](auto& row) { OnClick(row); }));
  body.ItemScroll().Setup(lineups.front());
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("煌貨購入", {{0, "閉じる", ButtonType::Negative}}), body);
  // No close action is needed: declining closes all dialogs, this shop included.
  co_await billingLimitationBase->CheckBillingLimitation(nullptr);
}

}
