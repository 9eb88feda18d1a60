#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/NortificationSettingService.h"

namespace Vorn {

// Whether the player wants to be notified about one partner, or about one circle.
class ChatNotificationApi {
public:
  static Asking<VORN::DMNortificationSetting> GetDMNotification(int64_t targetUserId);
  static Asking<VORN::CircleNortificationSetting> GetCircleChatNotification(int64_t circleId);
  static Asking<VORN::DMNortificationSetting> UpdateDMNotification(int64_t targetUserId,
                                                                   VORN::DMNortificationSetting setting);
  static Asking<VORN::CircleNortificationSetting>
  UpdateCircleChatNotification(int64_t circleId, VORN::CircleNortificationSetting setting);
};

}
