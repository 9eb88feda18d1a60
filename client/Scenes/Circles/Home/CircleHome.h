#pragma once

// The selected circle's own panel, which lies on its chat screen: the raid's state, and the ways to the
// circle's other screens, directly or through the menu.

#include "client/Common/Gauges/Badge.h"
#include "client/Common/RaidViews/RaidHeader.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "client/Scenes/Circles/Security/MaintainingSecurityInfo.h"

namespace Vorn {

class CircleHome : public CirclePrefabBase {
public:
  engine::Handle<RaidHeader> raidHeader;
  engine::Handle<Badge> menuBadge;
  // On the way from the chat to the panel, while a reward waits there.
  engine::Handle<Badge> panelBadge;
  FIELDS(raidHeader, menuBadge, panelBadge)

  void OnStart() override;
  void OnLate() override { panelBadge->SetBadgeChcek(raidHeader->HasContributionReward()); }

  void OnClickMember();
  void OnClickProfile();
  void OnClickChat() { OpenCircleScreen("CircleChatList", 1); }
  void OnClickCircleRaidButton() { OpenCircleScreen("CircleRaid", 4); }
  void OnClickSecurity() {
    OpenCircleScreen("CircleMaintainingSecurity", 4, GetTestMaintainingSecurityInfo());
  }
  void OnClickMenu();
  void OnNotification();
  // The shop fetches its lineups and gachas itself, and comes back when that fails.
  void OnClickShop() { OpenCircleScreen("CircleShop", 10); }
  void OnClickSupport() { ShowResult("情報", "TODO: 支援が押されたときの処理"); }
  void OnClickInvite() { ShowResult("情報", "TODO: 招待が押されたときの処理"); }
  OPERATIONS(OnClickMember, OnClickProfile, OnClickChat, OnClickCircleRaidButton, OnClickSecurity,
             OnClickMenu, OnNotification, OnClickShop, OnClickSupport, OnClickInvite)

  // Samples for the unfinished screen, one in each state but the last.
  static MaintainingSecurityInfos GetTestMaintainingSecurityInfo();

private:
  // A step that fails is reported, and the next one runs all the same.
  engine::Routine<> Load() override;
  // Leads whoever has been put out of the circle on to the list of circles, and is false then.
  engine::Routine<bool> FetchMembers();
  engine::Routine<> OpenMenu();
  engine::Routine<> ChooseNotification();
  void UpdateBadge();

  CircleMemberRefs applicationList_, members_;
  CircleMemberRef master_;
};

// A screen whose content is all in its template.
class CircleSetting : public engine::Component {
public:
  CirclePrefabInfo circlePrefabInfo;
};

class CircleSuggestion : public CircleSetting {};

}
