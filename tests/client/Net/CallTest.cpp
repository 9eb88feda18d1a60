#include "base/Log.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneBase.h"
#include "client/Net/NetHooks.h"
#include "client/Net/TitleMessage.h"
#include "core/Wire/RequestHeaders.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using VORN::IHeaderService;

namespace {

constexpr const char* HeaderCall = "IHeaderService/GetHeaderInfoAsync";
constexpr const char* PreloadQuestion =
    "エラー: 通信に失敗しました\n通信環境のいい場所でもう一度お試しください";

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
  // A scene that needs the header, which the server refuses once; until the player reads something.
  void FailToPreload(RpcStatus refusal, const std::string& seen = PreloadQuestion) {
    SceneApiLoader::Register("Mission", [] { return SceneApi{{WebApi::GetHeader}, nullptr}; });
    local.failures.Order(HeaderCall, refusal, 1);
    SceneManager::NextScene({"Mission", 1, TransitionType::Fade});
    RunUntil([&] { return Seen() == seen; });
  }
  static void Retry() { Press(1); }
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
    if (code) local.failures.Order(HeaderCall, {code, "22時まで"}, 1);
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
  // Without the password the notice would be of no use; the login can do something about it.
  Account::SetAccount("guid", 77, "", "", "みさき");
  local.failures.Order(HeaderCall, {4000, ""}, 1);
  GetHeader();
  EXPECT_THAT(Seen(), testing::HasSubstr("タイトル画面に戻ります。"));
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
}

TEST_F(CallTest, AFailureIsToldOnceWhileItCanBeRead) {
  Login();
  GoHome();
  auto fail = [&](auto... texts) {
    for (const char* text : {texts...}) local.failures.Order(HeaderCall, {8, text}, 1), GetHeader();
  };
  fail("混雑", "混雑", "締切", "混雑", "締切");
  for (auto* seen : {"通信に失敗しました: 締切", "通信に失敗しました: 混雑"}) {
    EXPECT_EQ(Seen(), seen);
    PressOk();
  }
  EXPECT_EQ(Seen(), "");
  fail("混雑");
  EXPECT_EQ(Seen(), "通信に失敗しました: 混雑") << "it has come back";
}

struct Scene : SceneBase {
  int closed = 0;
  void FailureDialogClosed() override { ++closed; }
};

// Some scenes are left then, which must not happen for a chat line that fails behind the player's back.
TEST_F(CallTest, OnlyTheSceneThatHasCalledHearsThatItsFailureWasRead) {
  Login();
  GoHome();
  auto& object = engine::Object::Create("Controller");
  object.tag = "SceneController";
  auto& scene = object.Add<Scene>();
  auto& lasting = engine::Object::Create("Lasting");
  lasting.KeepOverScenes();
  struct {
    const char* caller;
    engine::Component* owner;
    int closed;
  } cases[] = {{"the scene", &scene, 1},
               {"what outlives all scenes", &lasting.Add<engine::CanvasGroup>(), 0},
               {"what has outlived its screen", nullptr, 0}};
  for (auto& one : cases) {
    local.failures.Order(HeaderCall, {8, "混雑"}, 1);
    engine::StartRoutine(WebApi::GetHeader(), one.owner);
    RunUntil([] { return Seen() == "通信に失敗しました: 混雑"; });
    PressOk();
    EXPECT_EQ(std::exchange(scene.closed, 0), one.closed) << one.caller;
  }
}

TEST_F(CallTest, WhatIsNotMeantForPlayersGoesToTheLog) {
  Login();
  GoHome();
  for (auto* detail : {"Received RST_STREAM with error code 2", ""}) {
    local.failures.Order(HeaderCall, {13, detail}, 1);
    EXPECT_EQ(GetHeader().Status->Detail, detail);
    EXPECT_EQ(Seen(), "通信に失敗しました: 通信に失敗しました。");
    PressOk();
  }
  local.failures.Order(HeaderCall, {14, "混みあっています。"}, 1);
  GetHeader();
  EXPECT_EQ(Seen(), "通信に失敗しました: 混みあっています。");
}

TEST_F(CallTest, AFailureWithoutAStatusIsToldToo) {
  VORN::Ref<VORN::HeaderInfo> answers[] = {nullptr, VORN::HeaderInfo{}};
  std::atomic<int> calls = 0;
  local.services.On(IHeaderService::GetHeaderInfoAsync, [&](auto&) { return answers[calls++]; });
  Login();
  GoHome();
  for (size_t i = 0; i < std::size(answers); ++i) {
    EXPECT_FALSE(Finish(WebApi::GetHeader()));
    EXPECT_EQ(Seen(), ServerAwaySeen);
    EXPECT_FALSE(Account::headerInfo);
    PressOk();
  }

  base::Promise<ServiceResult<int32_t>> broken;
  broken.Fail(std::make_exception_ptr(std::bad_alloc()));
  auto waiting = engine::StartRoutine(WebApi::CallService(broken.GetTask()));
  EXPECT_TRUE(waiting.IsRunning()) << "no call ends in the frame in which it begins";
  RunUntil([&] { return !waiting.IsRunning(); });
  EXPECT_EQ(Seen(), ServerAwaySeen);
}

TEST_F(CallTest, ACallKeepsTheSessionThatItBeganWith) {
  local.services.On(IHeaderService::GetHeaderInfoAsync, [&](const server::Caller& caller) {
    entered.Set();
    released.Wait();
    return VORN::HeaderInfo{.UserInfo = local.players.Get(caller.userId).Info};
  });
  Login("みさき");
  auto first = WebApi::Call(IHeaderService::GetHeaderInfoAsync);
  entered.Wait();
  auto other = local.Login("蓮");
  auto& keys = other->CipherInterceptor();
  WebApi::Current()->SetSession({other->AccessToken(), keys.SessionKey, keys.SessionIv});
  auto second = WebApi::Call(IHeaderService::GetHeaderInfoAsync);
  released.Set();
  EXPECT_EQ(first.Result().Response->UserInfo->Name, "みさき");
  EXPECT_EQ(second.Result().Response->UserInfo->Name, "蓮");
}

TEST_F(CallTest, ACallThatEndsWithItsSessionIsNotTold) {
  local.services.On(IHeaderService::GetHeaderInfoAsync, [&](auto&) {
    entered.Set();
    released.Wait();
    return VORN::HeaderInfo{};
  });
  Login();
  GoHome();
  auto waiting = engine::StartRoutine(WebApi::GetHeader());
  entered.Wait();
  Finish(WebApi::ShutdownChannel());
  released.Set();
  RunUntil([&] { return !waiting.IsRunning(); });
  EXPECT_EQ(Seen(), "");
}

TEST_F(CallTest, ADeviceMayHaveAnyName) {
  local.services.On(IHeaderService::GetHeaderInfoAsync, [](const server::Caller& caller) {
    return VORN::HeaderInfo{.UserInfo = VORN::UserInfo{.Name = caller.applicationVersion}};
  });
  Login();
  auto device = std::exchange(DeviceInfo::This(), {"みさきの端末\r\n", "基本ソフト", "1.0β2"});
  auto result = GetHeader();
  DeviceInfo::This() = device;
  EXPECT_EQ(result.Response->UserInfo->Name, "1.0?2");
}

TEST_F(CallTest, AServerThatGoesAwayFailsTheCall) {
  Login();
  GoHome();
  auto call = WebApi::Call(IHeaderService::GetHeaderInfoAsync);
  local.listener.reset();
  Finish(WebApi::CallService(call));
  DialogManager::Instance()->AllClose();
  EXPECT_EQ(GetHeader().Status->Code, 14);
  EXPECT_EQ(Seen(), ServerAwaySeen);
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
    local.failures.Order(HeaderCall, {code, "22時まで"}, 1);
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

TEST_F(CallTest, AMaintenanceIsToldInPlaceOfThePreloadersQuestion) {
  Login();
  GoHome();
  FailToPreload({100, "22時まで"}, "メンテナンス中: 22時まで");
  Run(1);
  EXPECT_EQ(Seen(), "メンテナンス中: 22時まで");
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
  EXPECT_EQ(Seen(), "");
}

TEST_F(CallTest, AChangeThatEndsAtTheTitleIsReturnEnough) {
  Login();
  GoHome();
  local.failures.Order(HeaderCall, {2000, "停止しています。"}, 1);
  auto call = WebApi::Call(IHeaderService::GetHeaderInfoAsync);
  call.Wait();
  int loads = 0;
  auto token = engine::Scenes::Loaded().Add([&](auto&) { ++loads; });
  SceneManager::NextScene({"Start", 0, TransitionType::Fade});
  Finish(WebApi::CallService(call));
  PressOk();
  RunUntil([] { return !SceneManager::IsCovered(); });
  Run(1);
  EXPECT_EQ(loads, 1);
  engine::Scenes::Loaded().Remove(token);
}

TEST_F(CallTest, TheLastMessageLeavesThePreloadersQuestionAlone) {
  Login();
  GoHome();
  FailToPreload({7, ""});
  engine::StartRoutine(TitleMessage::Show("戻ります。"));
  Run(0.1);
  EXPECT_EQ(Seen(), PreloadQuestion);
  Retry();
  RunUntil([] { return Seen() == "情報: 戻ります。"; });
  EXPECT_EQ(engine::Scenes::Current(), "Mission");
}

TEST_F(CallTest, TheLastMessageWaitsForTheNewSceneUnlessItIsTheTitle) {
  GoHome();
  for (std::string next : {"Start", "Home"}) {
    WebApi::OpenDialog("さっきの失敗");
    SceneManager::NextScene({next, 0, TransitionType::Fade});
    engine::StartRoutine(TitleMessage::Show("戻ります。"));
    EXPECT_EQ(Seen(), "通信に失敗しました: さっきの失敗");
    RunUntil([] { return !SceneManager::IsPlayLoad(); });
    Run(0.1);
    EXPECT_EQ(Seen(), next == "Start" ? "" : "情報: 戻ります。");
  }
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
}

TEST_F(CallTest, TheLastMessageComesAgainUntilItIsAnswered) {
  GoHome();
  for (auto text : {"戻ります。", "やはり戻ります。"}) engine::StartRoutine(TitleMessage::Show(text));
  EXPECT_EQ(Seen(), "情報: やはり戻ります。");
  auto expectAgain = [] {
    RunUntil([] { return Seen().starts_with("情報: "); });
    Run(1);
    EXPECT_TRUE(DialogManager::Instance()->DialogStack.empty()) << "one is enough";
  };
  DialogManager::Instance()->AllClose();
  expectAgain();

  DialogManager::Instance()->AllClose();
  WebApi::OpenDialog("もっと新しい失敗");
  Run(1);
  EXPECT_EQ(Seen(), "通信に失敗しました: もっと新しい失敗");
  PressOk();
  expectAgain();

  SceneManager::NextScene({"Battle", 0, TransitionType::Fade});
  RunUntil([] { return !SceneManager::IsCovered(); });
  Run(1);
  EXPECT_EQ(Seen(), "") << "the battle is fought to its end";
  SceneManager::NextScene({"Home", 0, TransitionType::Fade});
  expectAgain();
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start" && !SceneManager::IsCovered(); });
  Run(1);
  EXPECT_EQ(Seen(), "");
  GoHome();
  Run(1);
  EXPECT_EQ(Seen(), "");
}

TEST_F(CallTest, TheHeaderIsKept) {
  Login("みさき");
  GoHome();
  local.failures.Order(HeaderCall, {2, ""}, 1);
  EXPECT_FALSE(Finish(WebApi::GetHeader()));
  EXPECT_FALSE(Account::headerInfo);
  auto header = Finish(WebApi::GetHeader());
  ASSERT_TRUE(header);
  EXPECT_EQ(header, Account::headerInfo);
  EXPECT_EQ(header->UserInfo->Name, "みさき");
}

}
