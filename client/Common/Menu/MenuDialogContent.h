#pragma once

// The main menu: the player's account, settings, help and the small print. Each entry opens a dialog over the
// menu. It asks the server for nothing itself: what the player enters goes to whoever has opened it.

#include <functional>

#include "client/Ui/Dialogs/DialogContent.h"
#include "client/Ui/Dialogs/DialogSetting.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class BillingStoneCheckDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> freeStoneText, billingStoneText;
  FIELDS(freeStoneText, billingStoneText)

  void SetUp(int64_t freeStone, int64_t billingStone) {
    freeStoneText->SetText(std::to_string(freeStone) + "個");
    billingStoneText->SetText(std::to_string(billingStone) + "個");
  }
};

class MenuDialogContent : public DialogContent {
public:
  // Sets the password by which another device can take the account over.
  std::function<void(const base::Text&)> onKeepPassword = [](auto&) {};
  // Asks for the account's deletion; gets what the player has typed as the own ID.
  std::function<void(const base::Text&)> accountDeletePasswordIssue = [](auto&) {};

  void ToTakeoverCode();
  void ToTermsOfService();
  void ToSoundSettings();
  void ToInquiry();
  void ToRelatedSites();
  void ToBillingStoneCheck();
  void ToHelp();
  void ToAccountDelete();
  OPERATIONS(ToTakeoverCode, ToTermsOfService, ToSoundSettings, ToInquiry, ToRelatedSites,
             ToBillingStoneCheck, ToHelp, ToAccountDelete)
};

}
