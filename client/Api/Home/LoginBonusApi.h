#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class LoginBonusApi {
public:
  using Bonuses = VORN::List<VORN::Ref<VORN::LoginBonusInfo>>;

  static engine::Routine<> GetLoginBonusInfo(Callback<Bonuses> callback, ErrorCallback errorCallback);
};

class LoginBonusUtility {
public:
  // This login has brought one of its rewards.
  static bool CheckLoginBonsusNowGet(const VORN::Ref<VORN::LoginBonusInfo>& info);
  static bool CheckLoginBonusInfos(const LoginBonusApi::Bonuses& infos);
};

}
