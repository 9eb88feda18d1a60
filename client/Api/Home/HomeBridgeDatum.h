#pragma once

#include "client/Frame/SceneInfo.h"
#include "core/Shared/Services/BannerService.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

// What the home screen gets from the server before it opens: what is advertised, and what a season that has
// just ended brought.
struct HomeBridgeDatum : BridgeDatumBase {
  VORN::Ref<VORN::BannerInfo> BannerInfo;
  base::List<VORN::Ref<VORN::RewardInfo>> RewardInfos;

  HomeBridgeDatum(VORN::Ref<VORN::BannerInfo> bannerInfo, base::List<VORN::Ref<VORN::RewardInfo>> rewardInfos)
      : BannerInfo(std::move(bannerInfo)), RewardInfos(std::move(rewardInfos)) {}
  void AddBridgeDatum(const BridgeDatumBase&) override {}
};

}
