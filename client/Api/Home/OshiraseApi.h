#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/BannerService.h"

namespace Vorn {

class OshiraseApi {
public:
  using Notices = VORN::List<VORN::Ref<VORN::OshiraseInfo>>;

  // The notices of page `num`.
  static Asking<Notices> GetOshiraseInfo(int32_t num);
};

}
