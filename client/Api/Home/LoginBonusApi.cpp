#include "client/Api/Home/LoginBonusApi.h"

#include <algorithm>

#include "client/Net/WebApi.h"

namespace Vorn {

auto LoginBonusApi::GetLoginBonusInfo() -> Asking<Bonuses> {
  return WebApi::Ask(VORN::ILoginBonusService::GetLoginBonusAsync);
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
