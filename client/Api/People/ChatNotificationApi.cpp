#include "client/Api/People/ChatNotificationApi.h"

#include "client/Api/People/PlainCall.h"

namespace Vorn {

using Service = VORN::INortificationSettingService;

engine::Routine<> ChatNotificationApi::GetDMNotification(int64_t targetUserId,
                                                         Callback<VORN::DMNortificationSetting> callback,
                                                         ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(Service::GetDMNortificationSettingAsync, targetUserId), callback,
                   errorCallback);
}

engine::Routine<> ChatNotificationApi::GetCircleChatNotification(
    int64_t circleId, Callback<VORN::CircleNortificationSetting> callback, ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(Service::GetCircleNortificationSettingAsync, circleId), callback,
                   errorCallback);
}

engine::Routine<> ChatNotificationApi::UpdateDMNotification(int64_t targetUserId,
                                                            VORN::DMNortificationSetting setting,
                                                            Done callback, ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(Service::SetDMNortificationSettingAsync, targetUserId, setting), callback,
                   errorCallback);
}

engine::Routine<> ChatNotificationApi::UpdateCircleChatNotification(int64_t circleId,
                                                                    VORN::CircleNortificationSetting setting,
                                                                    Done callback,
                                                                    ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(Service::SetCircleNortificationSettingAsync, circleId, setting), callback,
                   errorCallback);
}

}
