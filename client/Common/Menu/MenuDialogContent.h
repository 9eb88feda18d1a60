#pragma once

// The main menu: profile, honors, settings, help, terms and account tasks. Each entry opens a dialog over the
// menu. The menu itself calls no server: the screen that opens it supplies an action for each of the four
// tasks that need one.

#include <functional>

#include "client/Net/Answer.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "client/Ui/Dialogs/DialogSetting.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

class MenuDialogContent : public DialogContent {
public:
  using Honors = VORN::List<VORN::Ref<VORN::UserHonorInfo>>;

  // Fetches the honors that the player owns.
  std::function<Asking<Honors>()> openHonor;
  // Makes that honor the displayed one.
  std::function<Asking<void>(int64_t honorId)> onKeepAction;
  // Sets the password with which another device can take over the account.
  std::function<void(const base::Text&)> onKeepPassword = [](auto&) {};
  // Requests the deletion of the account; gets the user ID that the player has typed to confirm it.
  std::function<void(const base::Text&)> accountDeletePasswordIssue = [](auto&) {};

  void SetOpenHonor(std::function<Asking<Honors>()> action) { openHonor = std::move(action); }
  void SetKeepAction(std::function<Asking<void>(int64_t)> action) { onKeepAction = std::move(action); }
  void SetPassword(std::function<void(const base::Text&)> action) { onKeepPassword = std::move(action); }
  void SetAccountDeletePasswordIssue(std::function<void(const base::Text&)> action) {
    accountDeletePasswordIssue = std::move(action);
  }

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
  engine::Routine<> ChooseHonor();
  engine::Routine<> WearHonor(int64_t honorId);
  void OpenHonorSetting(const Honors& infos);
  // Confirms the new honor, then opens the choice again.
  void HonorSetCheck();
};

}
