#include "client/Api/Circles/CircleApi.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Net/WebApi.h"
#include "core/Shared/Services/CircleService.h"

namespace Vorn {

engine::Routine<> CircleApi::ListCircle(VORN::CircleRelationStatus status,
                                        Callback<VORN::List<VORN::Ref<VORN::CircleInfo>>> callback,
                                        ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(VORN::ICircleService::ListCircleAsync, status));
  if (!result.IsSuccess()) co_return errorCallback();
  if (status == VORN::CircleRelationStatus::Subscribed) {
    Delivery::Circle::SetSubscribedCircles(result.Response);
  }
  if (callback) callback(result.Response);
}

}
