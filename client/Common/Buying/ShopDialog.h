#pragma once

// The dialog that sells premium stones on any screen. It is the destination "ShopDialog", which takes the
// std::function<void()> to call after a purchase.

#include "client/Common/Buying/ShopContentBase.h"
#include "client/Ui/Dialogs/DialogContent.h"

namespace Vorn {

class BillingLimitationBase;
class ShopLineupItemScroll;

// Also for the shop's page header.
void OpenVipHelp(const std::string& bodyTemplate);

class ShopDialogContent : public DialogContent {
public:
  std::string vipHelpDialog = "account/VipHelp";
  engine::Handle<ShopLineupItemScroll> scroll;
  FIELDS(vipHelpDialog, scroll)

  void OnVipHelp() { OpenVipHelp(vipHelpDialog); }
  OPERATIONS(OnVipHelp)

  ShopLineupItemScroll& ItemScroll() const;
};

class ShopDialogContentManager : public ShopContentBase {
public:
  // With a manager of its own, which replaces that of the call before. `completeBuy` may be null.
  static void Open(std::function<void()> completeBuy);

  std::string dialog = "shop/StoneDialog";
  engine::Handle<BillingLimitationBase> billingLimitationBase;
  BASE(ShopContentBase)
  FIELDS(dialog, billingLimitationBase)

  // Opens nothing when the server lists no premium stones.
  void CreateShopDialog() { Start(LoadAndOpen()); }

private:
  engine::Routine<> LoadAndOpen();
};

}
