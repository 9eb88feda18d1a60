#include "client/Api/Boxes/PresentBoxApi.h"

#include "client/Net/WebApi.h"
#include "core/State/KeepRewards.h"

namespace Vorn {

using engine::Routine;
using VORN::IPresentBoxService;

namespace {

Routine<> List(base::Task<ServiceResult<PresentBoxApi::Presents>> call,
               Callback<PresentBoxApi::Presents> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(call);
  if (!result.IsSuccess()) co_return errorCallback();
  std::erase(result.Response, nullptr);
  if (callback) callback(result.Response);
}

Routine<> Receive(base::Task<ServiceResult<PresentBoxApi::Reward>> call,
                  Callback<PresentBoxApi::Reward> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(call);
  if (!result.IsSuccess()) co_return errorCallback();
  if (!result.Response) result.Response = VORN::PresentRewardInfo{};
  std::erase(result.Response->RewardInfo, nullptr);
  KeepRewards(result.Response->RewardInfo);
  if (callback) callback(result.Response);
}

}

Routine<> PresentBoxApi::GetPresentBoxInfo(Callback<Presents> callback, ErrorCallback errorCallback) {
  return List(WebApi::Call(IPresentBoxService::GetPresentsAsync, 0), callback, errorCallback);
}

Routine<> PresentBoxApi::GetHistoryBoxInfo(Callback<Presents> callback, ErrorCallback errorCallback) {
  return List(WebApi::Call(IPresentBoxService::GetHistoriesAsync, 0), callback, errorCallback);
}

Routine<> PresentBoxApi::GetItem(int64_t itemId, Callback<Reward> callback, ErrorCallback errorCallback) {
  return Receive(WebApi::Call(IPresentBoxService::ReceivePresentAsync, itemId), callback, errorCallback);
}

Routine<> PresentBoxApi::AllGetItem(Callback<Reward> callback, ErrorCallback errorCallback) {
  return Receive(WebApi::Call(IPresentBoxService::ReceiveAllPresents), callback, errorCallback);
}

}
