#pragma once

#include <functional>

#include "client/Common/Parts/SwitchToggle.h"
#include "client/Ui/Dialogs/DialogContent.h"

namespace Vorn {

// The menu of a direct-message room. Its buttons do nothing before SetUp.
class DMMenu : public DialogContent {
public:
  void CallHideDialog() { hide_(); }
  void CallNotificationDialog() { notification_(); }
  OPERATIONS(CallHideDialog, CallNotificationDialog)

  void SetUp(std::function<void()> hide, std::function<void()> notification) {
    hide_ = std::move(hide), notification_ = std::move(notification);
  }

private:
  std::function<void()> hide_ = [] {}, notification_ = [] {};
};

// The same for the list of partners.
class DMListMenu : public DialogContent {
public:
  void CallUserHideList() { userHide_(); }
  void CallNotification() { notification_(); }
  OPERATIONS(CallUserHideList, CallNotification)

  void SetUp(std::function<void()> userHide, std::function<void()> notification) {
    userHide_ = std::move(userHide), notification_ = std::move(notification);
  }

private:
  std::function<void()> userHide_ = [] {}, notification_ = [] {};
};

// Whether a partner's messages are notified. Whoever opened it reads the switch.
class DMNotification : public DialogContent {
public:
  engine::Handle<SwitchToggle> switchToggle;
  FIELDS(switchToggle)

  void SetUp(bool active) { switchToggle->SetOn(active); }
  bool IsOn() const { return switchToggle->isOn(); }
};

}
