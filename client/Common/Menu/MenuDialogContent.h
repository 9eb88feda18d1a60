#pragma once

// The main menu: the player's account, settings, help and the small print. Each entry opens a dialog over the
// menu. It asks the server for nothing itself: what the player enters goes to whoever has opened it.

#include <functional>

#include "client/Api/Callbacks.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "client/Ui/Dialogs/DialogSetting.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

class MenuDialogContent : public DialogContent {
public:
  using Honors = VORN::List<VORN::Ref<VORN::UserHonorInfo>>;

  // Fetches the honors that the player owns.
  std::function<void(Callback<Honors> receiver)> openHonor = [](auto) {};
  // Lets the player wear that one.
  std::function<void(int64_t honorId, std::function<void()> done)> onKeepAction = [](auto, auto) {};
  // Sets the password by which another device can take the account over.
  std::function<void(const base::Text&)> onKeepPassword = [](auto&) {};
  // Asks for the account's deletion; gets what the player has typed as the own ID.
  std::function<void(const base::Text&)> accountDeletePasswordIssue = [](auto&) {};

  void ToUserProfile();
  void CallHonorSetting();
  void ToTakeoverCode();
  void ToTermsOfService();
  void ToSoundSettings();
  void ToInquiry();
  void ToRelatedSites();
  void ToBillingStoneCheck();
  void ToHelp();
  void ToAccountDelete();
  OPERATIONS(ToUserProfile, CallHonorSetting, ToTakeoverCode, ToTermsOfService, ToSoundSettings, ToInquiry,
             ToRelatedSites, ToBillingStoneCheck, ToHelp, ToAccountDelete)

  // Opens the menu, with a closing button of that type.
  void OpenDialog(ButtonType closing);

private:
  void OpenHonorSetting(const Honors& infos);
  // Says that the honor is worn, and then offers the choice anew.
  void HonorSetCheck();
};

}
