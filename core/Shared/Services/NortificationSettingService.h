/*
 * Reads and writes three sets of notification kinds: the player's own, one for a partner and one
 * for a circle. Each setter takes a whole set, not a single kind to switch.
 */
#pragma once

// Of what the player wants to be notified: at all, by one partner, by one circle.

#include "core/Shared/Service.h"

namespace VORN {

// Members without a value count up from 0, so All is 3 here, both kinds together (1 + 2). A third
// kind needs an explicit 4, as among the circle's.
ENUM(UserNortificationSetting, None, FriendRequest, MessageRequest, All)
ENUM_FLAGS(UserNortificationSetting)
ENUM(DMNortificationSetting, None, DirectMessage, All = DirectMessage)
ENUM_FLAGS(DMNortificationSetting)
ENUM(CircleNortificationSetting, None, Circle, CircleChat, InviteRaid = 4, BossAppeared = 8, DefeatBoss = 16,
     All = 31)
ENUM_FLAGS(CircleNortificationSetting)

CONTRACT(INortificationSettingService, NortificationSettingServiceClient,
  (GetUserNortificationSettingAsync, Plain, UserNortificationSetting()),
  (GetDMNortificationSettingAsync, Plain, DMNortificationSetting(int64_t targetUserId)),
  (GetCircleNortificationSettingAsync, Plain, CircleNortificationSetting(int64_t circleId)),
  (SetUserNortificationSettingAsync, Plain, UserNortificationSetting(UserNortificationSetting setting)),
  (SetDMNortificationSettingAsync, Plain,
   DMNortificationSetting(int64_t targetUserId, DMNortificationSetting setting)),
  (SetCircleNortificationSettingAsync, Plain,
   CircleNortificationSetting(int64_t circleId, CircleNortificationSetting setting)))

}
