#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/LoginBonusService.h"

namespace Vorn {

class LoginBonusApi {
public:
  using Bonuses = VORN::List<VORN::Ref<VORN::LoginBonusInfo>>;

  // `isAskedFor`: the player waits for it, and is told of a failure.
  static Asking<Bonuses> GetLoginBonusInfo(bool isAskedFor = true);
  // A day has begun in Japan since the last answer, or the last call has failed.
  static bool IsNewDay();

private:
  static constexpr int64_t NoDay = -1;
  // 0 before the first call.
  static inline int64_t answeredOn_ = 0;
};

class LoginBonusUtility {
public:
  // This login has brought one of its rewards.
  static bool CheckLoginBonsusNowGet(const VORN::Ref<VORN::LoginBonusInfo>& info);
  static bool CheckLoginBonusInfos(const LoginBonusApi::Bonuses& infos);
};

}
