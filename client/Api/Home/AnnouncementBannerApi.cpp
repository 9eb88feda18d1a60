#include "client/Api/Home/AnnouncementBannerApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

Asking<VORN::Ref<VORN::BannerInfo>> AnnouncementBannerApi::GetAnnouncementBannerInfo() {
  return WebApi::Ask(VORN::IBannerService::GetBannerInfoAsync);
}

}
