#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/BannerService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class AnnouncementBannerApi {
public:
  // What the home screen advertises.
  static engine::Routine<> GetAnnouncementBannerInfo(Callback<VORN::Ref<VORN::BannerInfo>> callback,
                                                     ErrorCallback errorCallback);
};

}
