#include "client/Scenes/Home/Register.h"

#include "client/Api/AnnouncementBannerApi.h"
#include "client/Api/CircleApi.h"
#include "client/Api/Start/StartSceneApi.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Home/HomeSceneController.h"

namespace Vorn {

namespace {

// What the screen can't do without: who the player is, which circles, what is announced, what today brought.
SceneApi AskForHome() {
  auto banners = std::make_shared<VORN::Ref<VORN::BannerInfo>>();
  auto rewards = std::make_shared<StartSceneApi::Rewards>();
  return {
      {[](auto failed) { return WebApi::GetHeader(nullptr, failed); },
       [](auto failed) {
         return CircleApi::ListCircle(VORN::CircleRelationStatus::Subscribed, nullptr, failed);
       },
       [=](auto failed) {
         return AnnouncementBannerApi::GetAnnouncementBannerInfo([=](auto& info) { *banners = info; },
                                                                 failed);
       },
       [=](auto failed) { return StartSceneApi::Checkin([=](auto& given) { *rewards = given; }, failed); }},
      [=] { return std::make_shared<HomeBridgeDatum>(*banners, *rewards); }};
}

}

void RegisterHome() {
  SceneApiLoader::Register("Home", AskForHome);
  using engine::RegisterComponent;
  RegisterComponent<AnnouncementBannerContent>("AnnouncementBannerContent");
  RegisterComponent<AnnouncementBannerController>("AnnouncementBannerController");
  RegisterComponent<HomeCharacterContent>("HomeCharacterContent");
  RegisterComponent<HomePlace>("HomePlace");
  RegisterComponent<HomeSceneController>("HomeSceneController");
}

}
