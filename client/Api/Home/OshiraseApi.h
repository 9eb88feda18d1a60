#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/BannerService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class OshiraseApi {
public:
  using Notices = VORN::List<VORN::Ref<VORN::OshiraseInfo>>;

  // The notices of page `num`.
  static engine::Routine<> GetOshiraseInfo(Callback<Notices> callback, int32_t num,
                                           ErrorCallback errorCallback);
};

}
