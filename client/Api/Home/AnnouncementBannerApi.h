#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/BannerService.h"

namespace Vorn {

class AnnouncementBannerApi {
public:
  // What the home screen advertises.
  static Asking<VORN::Ref<VORN::BannerInfo>> GetAnnouncementBannerInfo();
};

}
