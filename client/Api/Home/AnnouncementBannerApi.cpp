#include "client/Api/Home/AnnouncementBannerApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

engine::Routine<>
AnnouncementBannerApi::GetAnnouncementBannerInfo(Callback<VORN::Ref<VORN::BannerInfo>> callback,
                                                 ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(VORN::IBannerService::GetBannerInfoAsync);
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

}
