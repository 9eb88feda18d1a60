#include "client/Api/Home/MissionApi.h"

#include "client/Net/WebApi.h"
#include "core/State/KeepRewards.h"

namespace Vorn {

using engine::Routine;
using VORN::IMissionService;

Routine<> MissionApi::GetMissionInfo(Callback<VORN::MissionListInfo> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(IMissionService::GetMissionInfoListsAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  auto list = result.Response ? *result.Response : VORN::MissionListInfo{};
  std::erase(list.Missions, nullptr);
  if (callback) callback(list);
}

Routine<> MissionApi::GetMissionItem(int64_t id, Callback<Reward> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(IMissionService::ReceiveItemAsync, id));
  if (!result.IsSuccess()) co_return errorCallback();
  KeepRewards({result.Response});
  if (callback) callback(result.Response);
}

Routine<> MissionApi::GetMissionAllItem(Callback<VORN::List<Reward>> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(IMissionService::ReceiveAllItemsAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  KeepRewards(result.Response);
  if (callback) callback(result.Response);
}

}
