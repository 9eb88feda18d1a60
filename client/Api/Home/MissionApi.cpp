#include "client/Api/Home/MissionApi.h"

#include "client/Net/WebApi.h"
#include "core/State/KeepRewards.h"

namespace Vorn {

using VORN::IMissionService;

Asking<VORN::Ref<VORN::MissionListInfo>> MissionApi::GetMissionInfo(bool isAskedFor) {
  auto answer = co_await WebApi::AskForResult(IMissionService::GetMissionInfoListsAsync);
  if (isAskedFor) answer.Tell();
  if (!answer.IsSuccess()) co_return nullptr;
  std::erase(answer.Response->Missions, nullptr);
  co_return answer.Response;
}

auto MissionApi::GetMissionItem(int64_t id) -> Asking<Reward> {
  auto reward = co_await WebApi::Ask(IMissionService::ReceiveItemAsync, id);
  if (reward) KeepRewards({reward});
  co_return reward;
}

auto MissionApi::GetMissionAllItem() -> Asking<VORN::List<Reward>> {
  auto rewards = co_await WebApi::Ask(IMissionService::ReceiveAllItemsAsync);
  if (rewards) KeepRewards(*rewards);
  co_return rewards;
}

}
