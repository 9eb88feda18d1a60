#include "tests/client/Screen.h"

#include <cstdlib>
#include <fstream>

#include "base/Clock.h"
#include "client/Api/Start/ForgetPlayer.h"
#include "client/Frame/Modules.h"
#include "client/Sound/Register.h"
#include "core/Wire/OpenCalls.h"
#include "engine/Motion/Register.h"
#include "tests/client/Loader/PackedContent.h"

namespace Vorn {

static std::unique_ptr<PackedContent> content;

// No frame runs meanwhile, so a slow machine costs no game time. False when no call was under way.
static bool AwaitAnswers() {
  if (OpenCalls == 0) return false;
  for (Patience patience; OpenCalls > 0;) {
    if (patience.IsOver()) {
      ADD_FAILURE() << "an answer was waited for in vain";
      return false;
    }
    std::this_thread::sleep_for(std::chrono::microseconds(300));
  }
  return true;
}

void Screen::SetUpTestSuite() {
  Window();
  content = std::make_unique<PackedContent>("test-content");
}

void Screen::TearDownTestSuite() { content = nullptr; }

void Screen::SetUp() {
  NetScreen::SetUp();
  engine::Loop::On(engine::Phase::Jobs, BackgroundDownloaderDispatcher_IE::Update);
  engine::RegisterMotion();
  RegisterSound();
  RegisterModules();
  engine::Scenes::SetSource([](const std::string& name) -> std::function<void()> {
    auto screen = engine::Bundle::BuiltIn().FindTemplate("scenes/" + name);
    if (!screen) throw std::runtime_error("There is no scene " + name);
    return [screen] { screen->Build(); };
  });
  FillCaches();
  // The server knows the player whom a test has made up.
  local.services.On(VORN::IHeaderService::GetHeaderInfoAsync, [](auto&) { return Account::headerInfo; });
  // Long enough for touches to be compared with what was seen before.
  Run(0.3);
}

void Screen::TearDown() {
  NetScreen::TearDown();
  ForgetPlayer();
}

void Screen::FillCaches() {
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

void Screen::Load(const std::string& sceneName, BridgeData bridgeData) {
  if (!local.listener) Login();
  auto controller = [] { return engine::Loop::FindFirst<SceneBase>(); };
  auto token = engine::Scenes::Loaded().Add([&](auto&) {
    if (!bridgeData.IsEmpty()) controller()->SetBridgeData(bridgeData, nullptr);
  });
  auto load = engine::Scenes::Load(sceneName);
  RunUntil([&] { return load->IsDone() && controller() && !controller()->IsLoading(); });
  engine::Scenes::Loaded().Remove(token);
}

void Screen::Settle() {
  // Long enough for a dialog to take touches, and for an answer to lead to the next call.
  constexpr int QuietFrames = 13;
  int quiet = 0;
  RunUntil([&] {
    bool wasBusy = AwaitAnswers() || LoadingManager::State() != LoadingType::None;
    quiet = wasBusy ? 0 : quiet + 1;
    return quiet > QuietFrames;
  });
  for (auto& cut : engine::Sight::CutTexts()) base::Log::Mistake(cut);
}

std::string Screen::Title() {
  auto dialog = DialogManager::Instance()->CurrentDialog;
  auto* simple = dialog.Lives() ? dialog->Owner().Get<SimpleDialog>() : nullptr;
  return simple ? simple->Title->GetText().Str() : "";
}

bool Screen::Says(std::string_view text) { return !engine::Sight::FindTexts(text).empty(); }

engine::Vec2 Screen::Reach(std::string_view text, bool isCaption, int number) {
  constexpr int FramesToWait = 30;
  for (int frame = 0; frame < FramesToWait; ++frame) {
    try {
      return engine::Sight::FindControl(text, isCaption, number).point;
    } catch (const engine::DriveFailure&) {
      engine::Loop::RunFrame();
    }
  }
  return engine::Sight::FindControl(text, isCaption, number).point;
}

void Screen::TapCaption(std::string_view caption, int number) { Touch(Reach(caption, true, number)); }
void Screen::TapObject(std::string_view name, int number) { Touch(Reach(name, false, number)); }

void Screen::Touch(engine::Vec2 pixel) {
  for (auto kind : {Kind::TouchDown, Kind::TouchUp}) {
    Window().Push({.kind = kind, .place = pixel, .pointer = 1});
    engine::Loop::RunFrame();
  }
  Settle();
}

void Screen::Swipe(engine::Vec2 from, float way) {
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

void Screen::Shoot(const std::string& name) {
  auto* folder = std::getenv("VORN_SHOTS");
  if (!folder) return;
  auto png = engine::Stage::Shoot().ToPng();
  std::ofstream file(std::string(folder) + "/" + name + ".png", std::ios::binary);
  file.write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
}

}
