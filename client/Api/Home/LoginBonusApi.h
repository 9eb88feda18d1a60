#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/LoginBonusService.h"

namespace Vorn {

class LoginBonusApi {
public:
  using Bonuses = VORN::List<VORN::Ref<VORN::LoginBonusInfo>>;

  static Asking<Bonuses> GetLoginBonusInfo();
};

class LoginBonusUtility {
public:
  // This login has brought one of its rewards.
  static bool CheckLoginBonsusNowGet(const VORN::Ref<VORN::LoginBonusInfo>& info);
  static bool CheckLoginBonusInfos(const LoginBonusApi::Bonuses& infos);
};

}
