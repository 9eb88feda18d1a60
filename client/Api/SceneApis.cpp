/*
 * Registers the requests that the home scene makes before it opens, and the function that builds
 * its bridge datum from the banners and the check-in rewards.
 */
#include "client/Api/SceneApis.h"

#include "client/Api/AnnouncementBannerApi.h"
#include "client/Api/HomeBridgeDatum.h"
#include "client/Api/Start/StartSceneApi.h"
#include "client/Frame/SceneApiLoader.h"

namespace Vorn {

// The answers are held until all have come.
static SceneApi Home() {
  // Home returns before the answers come, so the lambdas copy these pointers and share their
  // targets; references to locals would dangle. The banners begin as an empty record, not as null.
  auto banners = std::make_shared<VORN::Ref<VORN::BannerInfo>>(std::make_shared<VORN::BannerInfo>());
  auto rewards = std::make_shared<StartSceneApi::Rewards>();
  return {{StartSceneApi::GetHeader, StartSceneApi::CircleService,
           [=](auto failed) {
             return AnnouncementBannerApi::GetAnnouncementBannerInfo([=](auto& info) { *banners = info; },
                                                                     failed);
           },
           [=](auto failed) {
             return StartSceneApi::Checkin([=](auto& received) { *rewards = received; }, failed);
           }},
          [=] { return std::make_shared<HomeBridgeDatum>(*banners, *rewards); }};
}

void RegisterSceneApis() { SceneApiLoader::Register("Home", Home); }

}
