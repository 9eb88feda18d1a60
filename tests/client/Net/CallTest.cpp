#include "base/Log.h"
#include "client/Net/NetHooks.h"
#include "client/Net/TitleMessage.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using VORN::IHeaderService;

namespace {

struct CallTest : NetScreen {
  void SetUp() override {
    NetScreen::SetUp();
    base::Log::SetLevel(base::LogLevel::Error);
  }
  void TearDown() override {
    NetScreen::TearDown();
    base::Log::SetLevel(base::LogLevel::Info);
  }
  auto GetHeader() { return Finish(WebApi::CallService(WebApi::Call(IHeaderService::GetHeaderInfoAsync))); }
  void GoHome() {
    engine::Scenes::Load("Home");
    RunUntil([] { return engine::Scenes::Current() == "Home"; });
  }
};

TEST_F(CallTest, EveryEndHasOneResultAndItsDialog) {
  Login();
  GoHome();
  NetHooks::Get().MakeAccountDeleteApplying = [](auto& password, auto& id, auto& name) {
    return &SimpleTextDialogContent::Create(password + "/" + id + "/" + name);
  };
  Account::SetAccount("guid", 77, "", "もどして", "みさき");
  struct {
    int32_t code;
    const char* seen;
    bool leadsToTitle;
  } cases[] = {
      {0, "", false},
      {2, "通信に失敗しました: 通信に失敗しました。", false},
      {100, "メンテナンス中: 22時まで", true},
      {2000, "アカウント停止中: 22時まで", true},
      {4000, "アカウント削除申請中: もどして/77/みさき", false},
      {7, "通信に失敗しました: 22時まで", false},
  };
  for (auto& [code, seen, leadsToTitle] : cases) {
    SCOPED_TRACE(code);
    if (code) local.trouble.Order("IHeaderService/GetHeaderInfoAsync", {code, "22時まで"}, 1);
    auto result = GetHeader();
    EXPECT_EQ(result.Status->Code, code);
    EXPECT_EQ(result.IsProcessed, code != 0);
    EXPECT_EQ(Seen(), seen);
    if (!code) continue;
    PressOk();
    EXPECT_EQ(Seen(), "");
    if (leadsToTitle) RunUntil([] { return engine::Scenes::Current() == "Start"; });
    GoHome();
  }
}

TEST_F(CallTest, AServerThatGoesAwayFailsTheCall) {
  Login();
  GoHome();
  auto call = WebApi::Call(IHeaderService::GetHeaderInfoAsync);
  local.listener.reset();
  Finish(WebApi::CallService(call));
  DialogManager::Instance()->AllClose();
  EXPECT_EQ(GetHeader().Status->Code, 14);
  EXPECT_TRUE(Seen().starts_with("通信に失敗しました: ")) << Seen();
  DialogManager::Instance()->AllClose();

  Finish(WebApi::ShutdownChannel());
  EXPECT_FALSE(WebApi::IsAuthed());
  EXPECT_FALSE(GetHeader().IsSuccess());
  EXPECT_NE(Seen(), "");
}

// The change asks the player itself whether to try again.
TEST_F(CallTest, DuringASceneChangeOnlyTheGravestIsTold) {
  Login();
  GoHome();
  struct {
    int32_t code;
    const char* seen;
  } cases[] = {{2, ""}, {7, ""}, {100, "メンテナンス中: 22時まで"}};
  for (auto& [code, seen] : cases) {
    SCOPED_TRACE(code);
    local.trouble.Order("IHeaderService/GetHeaderInfoAsync", {code, "22時まで"}, 1);
    auto call = WebApi::Call(IHeaderService::GetHeaderInfoAsync);
    call.Wait();
    SceneManager::NextScene({"Shop", 1, TransitionType::Fade});
    auto result = Finish(WebApi::CallService(call));
    EXPECT_TRUE(SceneManager::IsPlayLoad());
    EXPECT_TRUE(result.IsProcessed);
    EXPECT_EQ(Seen(), seen);
    if (*seen) PressOk();
    RunUntil([] { return !SceneManager::IsPlayLoad(); });
  }
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
}

TEST_F(CallTest, TheLastMessageWaitsForTheNewSceneUnlessItIsTheTitle) {
  GoHome();
  for (std::string next : {"Start", "Home"}) {
    WebApi::OpenDialog("さっきの失敗");
    SceneManager::NextScene({next, 0, TransitionType::Fade});
    TitleMessage::Show("戻ります。");
    EXPECT_EQ(Seen(), "通信に失敗しました: さっきの失敗");
    RunUntil([] { return !SceneManager::IsPlayLoad(); });
    Run(0.1);
    EXPECT_EQ(Seen(), next == "Start" ? "" : "情報: 戻ります。");
  }
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
}

TEST_F(CallTest, TheHeaderIsKeptBeforeAnybodyHearsOfIt) {
  Login("みさき");
  GoHome();
  int failures = 0;
  base::Text name;
  auto heard = [&](auto& header) {
    EXPECT_EQ(header, Account::headerInfo);
    name = header->UserInfo->Name;
  };
  local.trouble.Order("IHeaderService/GetHeaderInfoAsync", {2, ""}, 1);
  Finish(WebApi::GetHeader(heard, [&] { ++failures; }));
  EXPECT_FALSE(Account::headerInfo);
  EXPECT_EQ(failures, 1);
  Finish(WebApi::GetHeader(heard, [&] { ++failures; }));
  EXPECT_EQ(name, "みさき");
  EXPECT_EQ(failures, 1);
}

}
