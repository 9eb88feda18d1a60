#pragma once

// A player at home, before a game server whose answers the test decides.

#include <mutex>

#include "client/Scenes/Home/HomeSceneController.h"
#include "core/Shared/Services/DirectMessageSettingService.h"
#include "tests/client/Screen.h"

namespace Vorn {

struct HomeScreen : Screen {
  using Relations = VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>;

  void SetUp() override {
    Screen::SetUp();
    local.services.On(VORN::IDirectMessageSettingService::GetDirectMessageRelationAsync,
                      [this](auto&) { return relations; });
    local.services.On(VORN::IGachaService::GetShareGachaInfoAsync,
                      [](auto&, int64_t) { return VORN::List<VORN::Ref<VORN::ShareGachaInfo>>::Empty(); });
    local.services.On(VORN::IBadgeService::GetBadgeInfo, [this](auto&, auto partners, auto circles) {
      std::lock_guard lock(guard);
      for (auto& [id, time] : partners) partnersAsked.push_back(id);
      for (auto& [id, time] : circles) circlesAsked.push_back(id);
      return VORN::Ref<VORN::BadgeInfo>(badges);
    });
  }

  // Returns when the scene has its badges. What opens by itself is still open, but for the offer to download.
  HomeSceneController& Enter(std::shared_ptr<HomeBridgeDatum> datum = nullptr) {
    Load("Home", datum ? BridgeData(datum) : BridgeData());
    if (Title() == "アセットダウンロード") {
      // Answered, it would fetch all there is.
      DialogManager::Instance()->CurrentDialog->Setting->OnClose = nullptr;
      if (!keepsOffer) DialogManager::Instance()->OnCloseCurrentDialog();
    }
    Settle();
    return Scene();
  }
  static HomeSceneController& Scene() {
    auto* scene = engine::Loop::FindFirst<HomeSceneController>();
    if (!scene) throw std::runtime_error("the scene doesn't stand");
    return *scene;
  }
  static std::shared_ptr<HomeBridgeDatum> Advertising(VORN::BannerInfo banners) {
    return std::make_shared<HomeBridgeDatum>(banners, nullptr);
  }
  bool keepsOffer = false;
  // What the game server answers, and whose read times it was told.
  Relations relations = Relations::Empty();
  VORN::BadgeInfo badges;
  std::mutex guard;
  std::vector<int64_t> partnersAsked, circlesAsked;
};

}
