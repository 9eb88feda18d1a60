#include "client/Api/Home/LoginBonusApi.h"

#include <algorithm>

#include "client/Net/WebApi.h"

namespace Vorn {

engine::Routine<> LoginBonusApi::GetLoginBonusInfo(Callback<Bonuses> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(VORN::ILoginBonusService::GetLoginBonusAsync);
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

bool LoginBonusUtility::CheckLoginBonsusNowGet(const VORN::Ref<VORN::LoginBonusInfo>& info) {
  return info && std::ranges::any_of(info->RewardGroups, [](auto& group) {
           return group && group->Status == VORN::LoginBonusRewardStatus::NowReceived;
         });
}

bool LoginBonusUtility::CheckLoginBonusInfos(const LoginBonusApi::Bonuses& infos) {
  return std::ranges::any_of(infos, CheckLoginBonsusNowGet);
}

}
