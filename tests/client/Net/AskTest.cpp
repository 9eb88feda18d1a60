#include "base/Clock.h"
#include "base/Log.h"
#include "client/Frame/LoadingManager.h"
#include "core/Shared/Services/GachaService.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using namespace VORN;

namespace {

struct Page : engine::Component {};

// A player with 300 premium stones, who converts ten of them.
struct AskTest : NetScreen {
  static constexpr const char* HeaderCall = "IHeaderService/GetHeaderInfoAsync";
  static constexpr const char* Question =
      "エラー: 通信に失敗しました\n通信環境のいい場所でもう一度お試しください";
  std::atomic<int> conversions = 0;

  void SetUp() override {
    NetScreen::SetUp();
    base::Log::SetLevel(base::LogLevel::Error);
    local.services.On(IGachaService::ConvertGemToGachaGem, [this](auto&, int64_t) {
      ++conversions;
      return Ref<GemConvertResultInfo>(GemConvertResultInfo{});
    });
    local.services.On(IHeaderService::GetHeaderInfoAsync, [this](auto&) {
      return HeaderInfo{.UserInfo = UserInfo{}, .GemInfo = GemInfo{.BalancePoint = 300 - 10 * conversions}};
    });
    Login();
    engine::Scenes::Load("Home");
    RunUntil([] { return engine::Scenes::Current() == "Home"; });
  }
  void TearDown() override {
    HoldingsFetch::Cancel();
    NetScreen::TearDown();
    base::Log::SetLevel(base::LogLevel::Info);
  }
  static auto Convert() { return WebApi::Ask(IGachaService::ConvertGemToGachaGem, 10); }
  static int64_t Gems() { return Account::headerInfo ? Account::headerInfo->GemInfo->BalancePoint : -1; }
  void Lose(const char* method, int times = 1) { local.failures.Order(method, {14, "切れました。"}, times); }
};

TEST_F(AskTest, WhatIsOwnedIsFetchedBeforeALostAnswerIsTold) {
  Lose("IGachaService/ConvertGemToGachaGem/reply");
  Lose(HeaderCall);
  auto asking = engine::StartRoutine(Convert());
  RunUntil([&] {
    if (!asking.IsRunning()) return true;
    EXPECT_EQ(LoadingManager::State(), LoadingType::LoadingAndBlocker);
    EXPECT_EQ(Seen(), "");
    return false;
  });
  EXPECT_EQ(Gems(), 290);
  EXPECT_EQ(Seen(), "通信に失敗しました: 切れました。");
  EXPECT_EQ(LoadingManager::State(), LoadingType::None);
  EXPECT_EQ(conversions, 1);
}

TEST_F(AskTest, NobodyWaitsAfterARefusal) {
  local.failures.Order("IGachaService/ConvertGemToGachaGem", {9, "足りません。"}, 1);
  Lose(HeaderCall);
  EXPECT_FALSE(Finish(Convert()));
  EXPECT_EQ(Seen(), "通信に失敗しました: 足りません。");
  EXPECT_EQ(Gems(), -1);
  RunUntil([] { return Gems() == 300; });
}

TEST_F(AskTest, ACallThatItsScreenHasLeftIsSettledAllTheSame) {
  auto asking = engine::StartRoutine(Convert());
  asking.Stop();
  EXPECT_EQ(LoadingManager::State(), LoadingType::None);
  RunUntil([] { return Gems() == 290; });
  EXPECT_EQ(Seen(), "");
}

// Until the line is back the player can only wait or go to the title.
TEST_F(AskTest, AnUnansweredFetchOffersTheTitle) {
  Lose("IGachaService/ConvertGemToGachaGem/reply");
  Lose(HeaderCall, 1000);
  auto owner = engine::Handle(&engine::Object::Create("Screen").Add<Page>());
  auto asking = owner->Start(Convert());
  base::Clock::SetSpeed(20);
  RunUntil([] { return Seen() == Question; });
  EXPECT_EQ(LoadingManager::State(), LoadingType::LoadingAndBlocker);
  Press(1);
  RunUntil([] { return Seen() == ""; });
  RunUntil([] { return Seen() == Question; });
  base::Clock::SetSpeed(1);
  EXPECT_TRUE(asking.IsRunning());
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
  EXPECT_FALSE(asking.IsRunning());
  EXPECT_EQ(LoadingManager::State(), LoadingType::None);
}

TEST_F(AskTest, AReplyWithoutItsRecordIsAFailure) {
  local.services.On(IGachaService::GetGachaInfoAsync, [](auto&, int64_t) { return Ref<GachaInfo>(); });
  EXPECT_FALSE(Finish(WebApi::Ask(IGachaService::GetGachaInfoAsync, 3)));
  EXPECT_EQ(Seen(), ServerAwaySeen);
}

TEST_F(AskTest, TheOverlayStaysForAsLongAsAnybodyWaits) {
  using enum LoadingType;
  auto first = std::make_optional<Loading>(), second = std::make_optional<Loading>();
  first.reset();
  LoadingManager::OpenLoading(FullScreen);
  LoadingManager::CloseLoading();
  EXPECT_EQ(LoadingManager::State(), LoadingAndBlocker);
  LoadingManager::OpenLoading(LoadingBarOnly);
  second.reset();
  EXPECT_EQ(LoadingManager::State(), LoadingBarOnly) << "a scene change has opened this";
  LoadingManager::CloseLoading();
  EXPECT_EQ(LoadingManager::State(), None);
}

}
