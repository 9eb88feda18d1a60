#pragma once

// A player at home: the real content on a content server of its own, the records that a login leaves, and a
// game server whose answers the test decides.

#include <cstdlib>
#include <fstream>
#include <mutex>

#include "base/Clock.h"
#include "client/Api/Delivery.h"
#include "client/Common/Register.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Scenes/Home/HomeSceneController.h"
#include "client/Scenes/Home/Register.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/DirectMessageSettingService.h"
#include "core/State/UserData.h"
#include "engine/Core/Scenes.h"
#include "engine/Drive/DriveLine.h"
#include "engine/Drive/Sight.h"
#include "engine/Motion/Register.h"
#include "tests/client/Loader/PackedContent.h"
#include "tests/client/Net/NetScreen.h"

namespace Vorn {

struct HomeScreen : NetScreen {
  using Relations = VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>;

  static void SetUpTestSuite() {
    Window();
    content = std::make_unique<PackedContent>("home-content");
  }
  static void TearDownTestSuite() { content = nullptr; }

  void SetUp() override {
    NetScreen::SetUp();
    engine::Loop::On(engine::Phase::Jobs, BackgroundDownloaderDispatcher_IE::Update);
    engine::RegisterMotion();
    RegisterCommon();
    RegisterHome();
    engine::Scenes::SetSource([](const std::string& name) -> std::function<void()> {
      auto screen = engine::Bundle::BuiltIn().FindTemplate("scenes/" + name);
      return [screen] { screen->Build(); };
    });
    local.services.On(VORN::IDirectMessageSettingService::GetDirectMessageRelationAsync,
                      [this](auto&) { return relations; });
    local.services.On(VORN::IBadgeService::GetBadgeInfo, [this](auto&, auto partners, auto circles) {
      std::lock_guard lock(guard);
      for (auto& [id, time] : partners) partnersAsked.push_back(id);
      for (auto& [id, time] : circles) circlesAsked.push_back(id);
      return VORN::Ref<VORN::BadgeInfo>(badges);
    });
    FillCaches();
  }
  void TearDown() override {
    NetScreen::TearDown();
    UserData::Dispose();
  }

  // Somebody with some money, three circles and a deck of two.
  static void FillCaches() {
    auto in = [](double hours) { return base::Clock::OffsetNow() + base::TimeSpan::FromHours(hours); };
    VORN::UserInfo user{
        .Id = "7", .Name = "ミナト", .ProfileIconId = 1101000103, .Code = 7, .VipLimit = in(300)};
    user.UserPropertyInfo = VORN::UserPropertyInfo{.Rank = 47, .Gold = 384900, .GachaGem = 3400};
    VORN::HeaderInfo header{.UserInfo = user, .GemInfo = VORN::GemInfo{.BalancePoint = 1250}};
    header.CircleStaminaInfoList = {
        VORN::CircleStaminaInfo{
            .CircleId = 1, .Stamina = 7, .FullRecoverAt = in(5.5), .LastUseStaminaAt = in(-1)},
        VORN::CircleStaminaInfo{.CircleId = 2, .Stamina = 10, .FullRecoverAt = in(-1)},
        VORN::CircleStaminaInfo{.CircleId = 3, .Stamina = 2, .FullRecoverAt = in(14.1)}};
    Account::headerInfo = header;
    Delivery::Circle::SetSubscribedCircles(
        {VORN::CircleInfo{.Id = 1,
                          .Name = "夜明けの見回り隊",
                          .CircleType = VORN::CircleType::Official,
                          .IconId = 1103000101},
         VORN::CircleInfo{.Id = 2, .Name = "終電のがし同盟", .IconId = 1103000102},
         VORN::CircleInfo{.Id = 3, .Name = "猫と屋上", .IconId = 1103000103}});
    auto& data = UserData::Instance();
    data.UpdateUserCard(VORN::UserCardInfo{.Id = 11, .CharacterCardId = 101001030, .CharacterId = 1001});
    data.UpdateUserCard(VORN::UserCardInfo{.Id = 12, .CharacterCardId = 101002020, .CharacterId = 1002});
    data.UpdateUserDeck(VORN::UserDeckInfo{.Id = 1, .ShortRangeCardIds = {11, 12}});
  }

  // Returns when the scene has its badges. What opens by itself is still open, but for the offer to download.
  HomeSceneController& Enter(std::shared_ptr<HomeBridgeDatum> datum = nullptr) {
    if (!local.listener) Login();
    auto token = engine::Scenes::Loaded().Add([datum](auto&) {
      if (datum) engine::Loop::FindFirst<HomeSceneController>()->SetBridgeData(datum, nullptr);
    });
    auto load = engine::Scenes::Load("Home");
    RunUntil([&] { return load->IsDone() && !Scene().IsLoading(); });
    engine::Scenes::Loaded().Remove(token);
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
  // Until no call is under way and no dialog moves.
  static void Settle() {
    RunUntil([] { return LoadingManager::State() == LoadingType::None; });
    Run(0.3);
  }
  // Of the dialog that is seen; empty without one.
  static std::string Title() {
    auto dialog = DialogManager::Instance()->CurrentDialog;
    auto* simple = dialog.Lives() ? dialog->Owner().Get<SimpleDialog>() : nullptr;
    return simple ? simple->Title->GetText().Str() : "";
  }
  static bool Says(std::string_view text) { return !engine::Sight::FindTexts(text).empty(); }

  // A finger on the control with that caption, or in the object of that name. Throws when none answers.
  static void TapCaption(std::string_view caption) {
    Touch(engine::Sight::FindControl(caption, true, 1).point);
  }
  static void TapObject(std::string_view name, int number = 1) {
    Touch(engine::Sight::FindControl(name, false, number).point);
  }
  static void Touch(engine::Vec2 pixel) {
    for (auto kind : {Kind::TouchDown, Kind::TouchUp}) {
      Window().Push({.kind = kind, .place = pixel, .pointer = 1});
      engine::Loop::RunFrame();
    }
    Settle();
  }
  void Swipe(engine::Vec2 from, float way) {
    constexpr int Steps = 10;
    Finger(Kind::TouchDown, from);
    for (int step = 1; step <= Steps; ++step) {
      engine::Loop::RunFrame();
      Finger(Kind::TouchMove, from + engine::Vec2(way * float(step) / Steps, 0));
    }
    engine::Loop::RunFrame();
    Finger(Kind::TouchUp, from + engine::Vec2(way, 0));
    Run(0.5);
  }

  // A picture of the screen, for whoever asks for them with VORN_SHOTS=DIR.
  static void Shoot(const std::string& name) {
    auto* folder = std::getenv("VORN_SHOTS");
    if (!folder) return;
    auto png = engine::Stage::Shoot().ToPng();
    std::ofstream file(std::string(folder) + "/" + name + ".png", std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
  }

  bool keepsOffer = false;
  // What the game server answers, and whose read times it was told.
  Relations relations = Relations::Empty();
  VORN::BadgeInfo badges;
  std::mutex guard;
  std::vector<int64_t> partnersAsked, circlesAsked;

  static inline std::unique_ptr<PackedContent> content;
};

}
