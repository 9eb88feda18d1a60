#pragma once

#include "client/Frame/LoadedBridgeDatum.h"
#include "core/Shared/Services/BannerService.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

// What the home screen gets from the server before it opens: the banners, and the rewards of the previous
// season, which are in the item box already.
struct HomeBridgeDatum : LoadedBridgeDatum<HomeBridgeDatum> {
  VORN::Ref<VORN::BannerInfo> BannerInfo;
  base::List<VORN::Ref<VORN::RewardInfo>> RewardInfos;

  HomeBridgeDatum(VORN::Ref<VORN::BannerInfo> bannerInfo, base::List<VORN::Ref<VORN::RewardInfo>> rewardInfos)
      : BannerInfo(std::move(bannerInfo)), RewardInfos(std::move(rewardInfos)) {}
};

}
