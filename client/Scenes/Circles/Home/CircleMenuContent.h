#pragma once

// The circle's menu: a button for each of its screens, those of its management for the master only, and the
// way out of the circle.

#include "client/Common/Gauges/Badge.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "client/Ui/Dialogs/DialogContent.h"

namespace Vorn {

class CircleMenuContent : public DialogContent {
public:
  engine::Handle<engine::Object> circleSettingButton, circleProfileEditButton, membershipApplicationButton,
      roleManagementButton, expulsionButton;
  engine::Handle<Badge> newApplicationForCircleCountBadge;
  FIELDS(circleSettingButton, circleProfileEditButton, membershipApplicationButton, roleManagementButton,
         expulsionButton, newApplicationForCircleCountBadge)

  void OnClickCircleSetting() {}
  void OnClickMembershipApplication() { OpenWith("MembershipApplication", applicationList_); }
  void OnClickRoleManagement() { OpenWith("RoleManagement", members_); }
  void OnClickExpulsion() { OpenWith("Expulsion", members_); }
  void OnClickCircleMemberList() { OpenWith("CircleMemberList", members_); }
  void OnClickCircleProfileEdit() { OpenWithCircle("CircleProfileEdit"); }
  void OnClickCircleProfile() { OpenWithCircle("CircleProfile"); }
  void OnClickCircleSuggestion() { OpenScreen("CircleSuggestion"); }
  void OnClickCircleRaid() { OpenScreen("CircleRaid"); }
  void OnClickCircleRaidNotification() { OpenScreen("CircleRaidNotification"); }
  void OnClickCircleRaidQuest() { OpenScreen("CircleRaidQuest"); }
  void OnClickCircleRaidBoss() { OpenScreen("CircleRaidBoss"); }
  void OnClickCircleBattle() { OpenScreen("CircleBattle"); }
  void OnClickCircleShop() { OpenScreen("CircleShop"); }
  void OnClickSecession();
  void OnClickCircleNotification() {
    if (notificationAction_) notificationAction_();
  }
  OPERATIONS(OnClickCircleSetting, OnClickMembershipApplication, OnClickRoleManagement, OnClickExpulsion,
             OnClickCircleMemberList, OnClickCircleProfileEdit, OnClickCircleProfile, OnClickCircleSuggestion,
             OnClickCircleRaid, OnClickCircleRaidNotification, OnClickCircleRaidQuest, OnClickCircleRaidBoss,
             OnClickCircleBattle, OnClickCircleShop, OnClickSecession, OnClickCircleNotification)

  // `master` may be absent.
  void SetCircleMembers(CircleMemberRefs members, const CircleMemberRef& master);
  void SetApplicationListInfo(CircleMemberRefs list) { applicationList_ = std::move(list); }
  void SetNewApplicationForCircleCountBadgeInfo(bool isShown) {
    newApplicationForCircleCountBadge->SetBadgeChcek(isShown);
  }
  void SetNotificationAction(std::function<void()> action) { notificationAction_ = std::move(action); }

private:
  // Closes the menu too. The screens that need the selected circle don't open without one.
  static void OpenScreen(const char* name, base::Any bridgeData = {});
  static void OpenWithCircle(const char* name);
  static void OpenWith(const char* name, const CircleMemberRefs& members);
  static engine::Routine<> Withdraw(int64_t circleId);

  CircleMemberRefs applicationList_, members_;
  std::function<void()> notificationAction_;
};

}
