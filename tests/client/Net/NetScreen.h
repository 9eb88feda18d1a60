#pragma once

#include <optional>

#include "client/Frame/Register.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/State/Account.h"
#include "core/Tools/InchikiDispatcher.h"
#include "tests/client/Ui/UiScreen.h"
#include "tests/server/Fixture.h"

namespace Vorn {

// What Seen() gives while the player reads that the server can't be reached.
inline constexpr const char* ServerAwaySeen =
    "通信に失敗しました: サーバーに接続できませんでした。\n通信環境のいい場所で\nもう一度お試しください。";

// A player before a screen, and a server at the other end of a real socket.
template <class Server = LocalServer> struct NetScreenOf : UiScreen {
  Server local;
  // For an answer that is held back: its handler sets the one and waits for the other. A call may go on after
  // its test has ended, which no local of the test would outlive.
  base::ManualResetEvent entered, released;

  void SetUp() override {
    UiScreen::SetUp();
    RegisterFrame();
    engine::Scenes::SetSource([](const std::string&) {
      return [] { Instantiate<engine::Object>("ui/Dialogs", &engine::Object::Create("Scene")); };
    });
    Instantiate<engine::Object>("frame/Frame").KeepOverScenes();
    ツール::InchikiDispatcher::CreateInstance();
    engine::Loop::On(engine::Phase::Jobs, [] { ツール::InchikiDispatcher::Instance()->Update(); });
    ChatHubHandler::Instance = std::make_unique<ChatHubHandler>();
    CircleRaidHubHandler::Instance = std::make_unique<CircleRaidHubHandler>();
    MultiBattleHubHandler::Instance = std::make_unique<MultiBattleHubHandler>();
    TutorialBattleHubHandler::Instance = std::make_unique<TutorialBattleHubHandler>();
  }
  void TearDown() override {
    Finish(WebApi::ShutdownChannel());
    UiScreen::TearDown();
    local.listener.reset();
    ツール::InchikiDispatcher::Destroy();
    Account::headerInfo = nullptr;
  }

  void Login(const std::string& name = "みさき") {
    if (!local.listener) local.Listen();
    WebApi::Create(
        {"127.0.0.1", local.listener->Port(), ChannelCredentials::Tls(local.identity.certificate)});
    LoginAs(*WebApi::Current(), name);
  }

  static void Finish(engine::Routine<> routine) {
    auto running = engine::StartRoutine(std::move(routine));
    RunUntil([&] { return !running.IsRunning(); });
  }
  template <class T> static T Finish(engine::Routine<T> routine) {
    auto result = std::make_shared<std::optional<T>>();
    Finish(Keep(std::move(routine), result));
    return result->value_or(T{});
  }

  // "title: text" of the dialog that is seen, or "".
  static std::string Seen() {
    auto manager = DialogManager::Instance();
    if (!manager || !manager->IsOpen()) return "";
    std::string seen = manager->CurrentDialog->Owner().Get<SimpleDialog>()->Title->GetText();
    if (auto* body = dynamic_cast<TextDialogContent*>(manager->CurrentDialog->Content.Get())) {
      seen += ": " + body->contentText->GetText();
    }
    return seen;
  }
  static void Press(int32_t buttonId) {
    DialogManager::Instance()->CurrentDialog->OnClick(buttonId);
    engine::Loop::RunFrame();
  }
  static void PressOk() { Press(0); }

private:
  template <class T>
  static engine::Routine<> Keep(engine::Routine<T> routine, std::shared_ptr<std::optional<T>> result) {
    *result = co_await std::move(routine);
  }
};
using NetScreen = NetScreenOf<>;

}
