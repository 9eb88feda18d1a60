#pragma once

// A request for a screen of the communication overlay. Its template is "Prefab/Circle/CirclePrefabs/<name>".
// The depth decides where the back button leads, as it does for scenes: opening a screen removes those of the
// same or a greater depth from the back stack. A screen of negative depth is never put there.

#include <functional>
#include <string>

#include "base/Any.h"
#include "base/Enum.h"

namespace Vorn {

ENUM(CirclePrefabName, UserProfile, FriendList, DMList, DMChat, CircleChatList, CircleChat, CircleProfile,
     CircleProfileEdit, CircleMemberList, CircleSetting, MembershipApplication, RoleManagement,
     CircleSuggestion, Expulsion, CircleShop, CircleRaid, CircleRaidStanby, CircleMaintainingSecurity,
     CircleRaidNotification, CircleRaidQuest, CircleRaidBoss, CircleBattle)

struct CirclePrefabInfo {
  // The overlay's curtain: none, one that fades, one that is drawn across.
  MEMBER_ENUM(Transition, None, Fade, Veil)

  std::string PrefabCircleName;
  int32_t Depth = 0;
  Transition TransitionType = Transition::None;
  // Handed to the screen's IBridgeDataReceiver.
  base::Any BridgeData;
  // What the first press of the back button does in place of leaving the screen.
  std::function<void()> BackAction = nullptr;
};
using OverlayTransition = CirclePrefabInfo::Transition;

class CirclePrefabUtility {
public:
  static std::string GetPrefabName(CirclePrefabName name) { return base::EnumText(name); }
  // UserProfile for a name that is no member.
  static CirclePrefabName GetPrefabNameValue(std::string_view name) {
    return base::ParseEnum<CirclePrefabName>(name, false).value_or(CirclePrefabName::UserProfile);
  }
  // The footer leads to it.
  static bool IsTab(std::string_view name) {
    return name == "CircleChatList" || name == "FriendList" || name == "DMList";
  }
};

}
