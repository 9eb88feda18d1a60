#pragma once

// A request for a screen of the communication overlay. Its template is "Prefab/Circle/CirclePrefabs/<name>".
// Depths order the way back as they do for scenes: the stack keeps what lies above, never what lies as deep
// or deeper, and a screen of negative depth is never kept.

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
};
using OverlayTransition = CirclePrefabInfo::Transition;

class CirclePrefabUtility {
public:
  static std::string GetPrefabName(CirclePrefabName name) { return base::EnumText(name); }
  // UserProfile for a name that is no member.
  static CirclePrefabName GetPrefabNameValue(std::string_view name) {
    return base::ParseEnum<CirclePrefabName>(name, false).value_or(CirclePrefabName::UserProfile);
  }
};

}
