/*
 * Reads and changes the notification setting for one partner or one circle on the server. Each
 * method hands its service call to WebApi::Ask and returns the answer as it comes, keeping no copy
 * here.
 */
#include "client/Api/People/ChatNotificationApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

using Service = VORN::INortificationSettingService;

Asking<VORN::DMNortificationSetting> ChatNotificationApi::GetDMNotification(int64_t targetUserId) {
  return WebApi::Ask(Service::GetDMNortificationSettingAsync, targetUserId);
}

Asking<VORN::CircleNortificationSetting> ChatNotificationApi::GetCircleChatNotification(int64_t circleId) {
  return WebApi::Ask(Service::GetCircleNortificationSettingAsync, circleId);
}

Asking<VORN::DMNortificationSetting>
ChatNotificationApi::UpdateDMNotification(int64_t targetUserId, VORN::DMNortificationSetting setting) {
  // The answer is a setting again, so a caller can show the reply rather than what it sent.
  return WebApi::Ask(Service::SetDMNortificationSettingAsync, targetUserId, setting);
}

Asking<VORN::CircleNortificationSetting>
ChatNotificationApi::UpdateCircleChatNotification(int64_t circleId,
                                                  VORN::CircleNortificationSetting setting) {
  return WebApi::Ask(Service::SetCircleNortificationSettingAsync, circleId, setting);
}

}
