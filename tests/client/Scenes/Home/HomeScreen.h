#pragma once

// A player at home: the real content on a content server of its own, and the records that a login leaves.

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include <gmock/gmock.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "client/Api/Delivery.h"
#include "client/Common/Register.h"
#include "client/Frame/Register.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Scenes/Home/HomeSceneController.h"
#include "client/Scenes/Home/Register.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Register.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"
#include "core/Tools/InchikiDispatcher.h"
#include "engine/Controls/Register.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"
#include "engine/Files/Template.h"
#include "engine/Input/Input.h"
#include "engine/Motion/Register.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/Register.h"
#include "engine/View/Stage.h"
#include "server/Content/ContentServer.h"
#include "server/Content/PublishedTables.h"
#include "tools/pack/Packer.h"

namespace Vorn {

struct HomeScreen : testing::Test {
  using Kind = engine::WindowEvent::Kind;

  // One for the whole program: the graphics driver is gone before static variables are.
  static engine::Window& Window() {
    static auto* window = new engine::Window({.width = 1080, .height = 1920, .headless = true});
    return *window;
  }

  static void SetUpTestSuite() {
    Window();
    // A folder of its own: plays that run beside this program pack theirs for another day.
    auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "home-content";
    pack::Problems problems;
    pack::Packer packer("content", base::Clock::UtcNow(), problems);
    for (auto& problem : problems) ADD_FAILURE() << problem.Text();
    packer.Pack(content, pack::Cache(pack::Cache::UsualFolder()), [](std::size_t, std::size_t) {});
    engine::Bundle::SetBuiltIn(
        std::make_shared<engine::Bundle>(std::make_shared<engine::FolderSource>(content / "built-in")));
    server::OpenPublishedTables(content / "server");
    server = std::make_unique<server::ContentServer>(content / "server", 0);
    char name[] = "/tmp/vorn-home-XXXXXX";
    home = mkdtemp(name);
    base::Home::Set(home);
    ツール::InchikiDispatcher::CreateInstance();
    BackgroundDownloader::CreateInstance();
    DownloadResourceCacheController::Initialize();
    DownloadResourceManager::SetResourceVersion(server->Address());
    bool isOver = false;
    DownloadResourceManager::LoadDownloadResourceList([&] { isOver = true; }, [&] { isOver = true; });
    while (!isOver) {
      BackgroundDownloaderDispatcher_IE::Update();
      ツール::InchikiDispatcher::Instance()->Update();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  static void TearDownTestSuite() {
    BackgroundDownloader::DestroyInstance();
    server = nullptr;
    std::filesystem::remove_all(home);
  }

  void SetUp() override {
    engine::Stage::Open(Window());
    Window().TakeEvents();
    engine::Input::Open(Window());
    engine::RegisterUi();
    engine::RegisterMotion();
    engine::RegisterControls();
    RegisterUi();
    RegisterFrame();
    RegisterCommon();
    RegisterHome();
    engine::Template::TakeErrors();
    engine::Loop::SetDrawing(false);
    engine::Scenes::SetSource([](const std::string& name) -> std::function<void()> {
      auto screen = engine::Bundle::BuiltIn().FindTemplate("scenes/" + name);
      return [screen] { screen->Build(); };
    });
    LogIn();
  }
  void TearDown() override {
    engine::Loop::Reset();
    UserData::Dispose();
    Account::headerInfo = nullptr;
    for (auto& error : engine::Template::TakeErrors()) ADD_FAILURE() << error.Text();
  }

  // Somebody with some money, three circles and a deck of two.
  static void LogIn() {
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
        {VORN::CircleInfo{.Id = 1, .Name = "夜明けの見回り隊", .CircleType = VORN::CircleType::Official},
         VORN::CircleInfo{.Id = 2, .Name = "終電のがし同盟"}, VORN::CircleInfo{.Id = 3, .Name = "猫と屋上"}});
    auto& data = UserData::Instance();
    data.UpdateUserCard(VORN::UserCardInfo{.Id = 11, .CharacterCardId = 101001030, .CharacterId = 1001});
    data.UpdateUserCard(VORN::UserCardInfo{.Id = 12, .CharacterCardId = 101002020, .CharacterId = 1002});
    data.UpdateUserDeck(VORN::UserDeckInfo{.Id = 1, .ShortRangeCardIds = {11, 12}});
  }

  static HomeSceneController& Enter(std::shared_ptr<HomeBridgeDatum> datum = nullptr) {
    auto token = engine::Scenes::Loaded().Add([datum](auto&) {
      if (datum) engine::Loop::FindFirst<HomeSceneController>()->SetBridgeData(datum, nullptr);
    });
    engine::Scenes::Load("Home");
    HomeSceneController* scene = nullptr;
    bool stands = Until([&] {
      scene = engine::Loop::FindFirst<HomeSceneController>();
      return scene && !scene->IsLoading();
    });
    engine::Scenes::Loaded().Remove(token);
    if (!stands) throw std::runtime_error("the scene never starts");
    // No game server answers here, and the player is told so.
    Until([] { return DialogManager::Instance()->IsOpen(); });
    Run(0.1);
    DialogManager::Instance()->AllClose();
    Run(0.5);
    return *scene;
  }
  // Workers get their time.
  static bool Until(const std::function<bool()>& isSo) {
    for (int frame = 0; frame < 3000 && !isSo(); ++frame) {
      Run(0.03);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return isSo();
  }
  static void Run(double seconds) {
    for (double time = 0; time < seconds; time += engine::Loop::FrameSeconds) {
      BackgroundDownloaderDispatcher_IE::Update();
      ツール::InchikiDispatcher::Instance()->Update();
      engine::Loop::RunFrame();
    }
  }
  // Places are those of the sheets, counted from the upper left corner.
  void Finger(Kind kind, engine::Vec2 place) {
    Window().Push({.kind = kind, .place = {place.x, 1920 - place.y}, .pointer = 1});
    engine::Loop::RunFrame();
  }
  void Tap(engine::Vec2 place) { Finger(Kind::TouchDown, place), Finger(Kind::TouchUp, place); }

  // A picture of the screen, for whoever asks for them with VORN_SHOTS=DIR.
  static void Shoot(const std::string& name) {
    auto* folder = std::getenv("VORN_SHOTS");
    if (!folder) return;
    auto png = engine::Stage::Shoot().ToPng();
    std::ofstream file(std::string(folder) + "/" + name + ".png", std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
  }

  static inline std::unique_ptr<server::ContentServer> server;
  static inline std::filesystem::path home;
};

}
