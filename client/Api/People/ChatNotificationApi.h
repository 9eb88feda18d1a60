#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/NortificationSettingService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// Whether the player wants to be notified about one partner, or about one circle.
class ChatNotificationApi {
public:
  using Done = std::function<void()>;

  static engine::Routine<> GetDMNotification(int64_t targetUserId,
                                             Callback<VORN::DMNortificationSetting> callback,
                                             ErrorCallback errorCallback);
  static engine::Routine<> GetCircleChatNotification(int64_t circleId,
                                                     Callback<VORN::CircleNortificationSetting> callback,
                                                     ErrorCallback errorCallback);
  static engine::Routine<> UpdateDMNotification(int64_t targetUserId, VORN::DMNortificationSetting setting,
                                                Done callback, ErrorCallback errorCallback);
  static engine::Routine<> UpdateCircleChatNotification(int64_t circleId,
                                                        VORN::CircleNortificationSetting setting,
                                                        Done callback, ErrorCallback errorCallback);
};

}
