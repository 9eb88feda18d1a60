#pragma once

// The tabs at the bottom of the overlay's three list screens: circles, friends, direct messages, and home.
// Each of those screens has its own, "Footer from=overlay/footer", and marks its tab when it starts.

#include "client/Common/Gauges/Badge.h"

namespace Vorn {

ENUM(CommunicationPrefab, CircleChatList, FriendList, DMList)

class CommunicationFooter : public engine::Component {
public:
  // Of a tab's children the first is its usual look, the second the selected one.
  engine::Handle<engine::Object> friendButton, circleButton, DMButton, homeButton;
  engine::Handle<Badge> friendBadge, circleBadge, dmBadge;
  FIELDS(friendButton, circleButton, DMButton, homeButton, friendBadge, circleBadge, dmBadge)

  void OnStarted() override;
  void OnLate() override { UpdateBadgeInfo(); }

  // During the tutorial only the circles' tab answers.
  void OnClickCircle();
  void OnClickFriend();
  void OnClickDM();
  void OnClickHome();
  OPERATIONS(OnClickCircle, OnClickFriend, OnClickDM, OnClickHome)

  void SetCommunicationFooter(CommunicationPrefab type);
  void UpdateBadgeInfo();

  static int32_t CurrentDepth();
  static int32_t NextDepth() { return CurrentDepth() + 1; }

private:
  engine::Handle<engine::Object> selectIcon_;
};

}
