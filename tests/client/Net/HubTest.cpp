#include "base/Log.h"
#include "client/Net/ReconnectHubManager.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;

namespace {

struct HubTest : NetScreen {
  std::mutex mutex;
  std::vector<std::shared_ptr<server::HubPeer>> peers;
  std::atomic<int> connected = 0, joined = 0;
  std::vector<std::string> heard;

  HubTest() {
    auto& chat = local.hubs.Add<IChatHub>();
    chat.joined = [this](server::HubPeer& peer) {
      std::lock_guard lock(mutex);
      peers.push_back(peer.shared_from_this());
      ++connected;
    };
    chat.left = [this](server::HubPeer& peer) {
      std::lock_guard lock(mutex);
      std::erase(peers, peer.shared_from_this());
    };
    chat.On(IChatHub::JoinChatAsync, [this](auto&) { ++joined; });
  }
  void SetUp() override {
    NetScreen::SetUp();
    base::Log::SetLevel(base::LogLevel::Error);
    Chat().ReceiveClientChat = [this](int64_t room, auto& message) {
      heard.push_back(std::to_string(room) + " " + message->Message);
    };
    engine::Scenes::Load("Home");
    RunUntil([] { return engine::Scenes::Current() == "Home"; });
    Login();
  }
  void TearDown() override {
    NetScreen::TearDown();
    base::Log::SetLevel(base::LogLevel::Info);
  }

  static ChatHubHandler& Chat() { return *ChatHubHandler::Instance; }
  static ReconnectHubManager& Watch() { return ReconnectHubManager::Instance(); }
  void Connect() {
    EXPECT_TRUE(Finish(Chat().Create(5)));
    Watch().MonitorChatHub();
    EXPECT_TRUE(Finish(WebApi::CallHub(Chat().ChatHub()->Call(IChatHub::JoinChatAsync))).IsSuccess);
  }
  size_t PeerCount() {
    std::lock_guard lock(mutex);
    return peers.size();
  }
  void Say(int64_t circle, const char* text) {
    ChatTextMessage message;
    message.Message = text;
    std::lock_guard lock(mutex);
    for (auto& peer : peers) {
      circle ? peer->Push(IChatHubReceiver::OnReceiveCircleTextMessage, circle, message)
             : peer->Push(IChatHubReceiver::OnReceiveDirectTextMessage, message);
    }
  }
  void Cut() {
    // The server may still be taking the player in.
    RunUntil([&] { return PeerCount() > 0; });
    std::lock_guard lock(mutex);
    for (auto& peer : peers) peer->Disconnect();
  }
};

TEST_F(HubTest, ADroppedHubComesBackAndHearsEverythingOnce) {
  Connect();
  Say(3, "やあ"), Say(0, "ひみつ");
  RunUntil([&] { return heard.size() == 2; });
  EXPECT_THAT(heard, ElementsAre("3 やあ", "0 ひみつ"));

  // The server takes the player back at the second attempt only.
  local.trouble.Order("IChatHub/JoinChatAsync", {7, ""}, 1);
  Cut();
  RunUntil([&] { return joined == 2; });
  EXPECT_EQ(connected, 3);
  RunUntil([&] { return PeerCount() == 1; });
  Say(3, "おかえり");
  RunUntil([&] { return heard.size() == 3; });

  // Also when the whole server has been away.
  int port = local.listener->Port();
  local.listener.reset();
  Run(3);
  EXPECT_EQ(Seen(), "");
  local.Listen(port);
  RunUntil([&] { return joined == 3; });
  Say(3, "!");
  RunUntil([&] { return heard.size() == 4; });
  Run(1);
  EXPECT_EQ(heard.size(), 4u);
}

TEST_F(HubTest, AfterThreeAttemptsTheGameReturnsToTheTitle) {
  Connect();
  local.trouble.Order("IChatHub/JoinChatAsync", {7, ""}, 3);
  double begin = engine::Loop::Time();
  Cut();
  RunUntil([] { return !Seen().empty(); });
  EXPECT_EQ(Seen(), "情報: チャットの接続に失敗しました。タイトル画面に戻ります。");
  EXPECT_GT(engine::Loop::Time() - begin, 6) << "one, two and three seconds between";
  EXPECT_EQ(connected, 4);
  RunUntil([&] { return PeerCount() == 0; });
  EXPECT_FALSE(Watch().IsChatHubMonitored());
  EXPECT_FALSE(Chat().IsConnected());
  PressOk();
  RunUntil([] { return engine::Scenes::Current() == "Start"; });
}

TEST_F(HubTest, WatchersEndWithTheirLogin) {
  Connect();
  int port = local.listener->Port();
  local.listener.reset();
  Run(1);
  // The channel goes while a watcher waits for it.
  Finish(WebApi::ShutdownChannel());
  EXPECT_FALSE(Watch().IsChatHubMonitored());
  Watch().MonitorChatHub();
  EXPECT_FALSE(Watch().IsChatHubMonitored()) << "there is no session";
  local.Listen(port);
  Login("蓮");
  Window().Push({.kind = engine::WindowEvent::Kind::Resume});
  Run(7);
  EXPECT_EQ(connected, 1);
  EXPECT_EQ(Seen(), "");
  Connect();
  EXPECT_EQ(connected, 2);
}

TEST_F(HubTest, ReturningFromTheBackgroundWatchesWhatIsConnected) {
  Watch();
  EXPECT_TRUE(Finish(Chat().Create(5)));
  Window().Push({.kind = engine::WindowEvent::Kind::Resume});
  Run(0.1);
  EXPECT_TRUE(Watch().IsChatHubMonitored());
  Cut();
  RunUntil([&] { return joined == 1; });
}

TEST_F(HubTest, AHubThatNobodyWaitsForGoesAgain) {
  // On a busy machine the connection may stand before anybody can stop.
  do {
    Chat().DisposeAsync();
    engine::StartRoutine(Chat().ReConnect()).Stop();
  } while (Chat().IsConnected());
  RunUntil([&] { return connected > 0 && PeerCount() == 0; });
}

TEST_F(HubTest, ABattleIsRejoinedOnlyFromItsRoom) {
  std::atomic<int> opened = 0, rejoined = 0;
  auto& hub = local.hubs.Add<IMultiBattleHub>();
  hub.joined = [&](server::HubPeer& peer) {
    std::lock_guard lock(mutex);
    peers = {peer.shared_from_this()};
    ++opened;
  };
  hub.On(IMultiBattleHub::ReconnectAsync, [&](auto&) { ++rejoined; });
  auto& battle = *MultiBattleHubHandler::Instance;
  EXPECT_TRUE(Finish(battle.Create(5)));
  Watch().MonitorMultiBattleHub();
  auto comeBack = [&] {
    int before = opened;
    Cut();
    RunUntil([&] { return opened > before && !Watch().IsMultiBattleHubReconnecting(); });
  };
  comeBack();
  EXPECT_EQ(rejoined, 0);
  battle.InRoom = true;
  comeBack();
  EXPECT_EQ(rejoined, 1);
  Finish(WebApi::ShutdownChannel());
  peers.clear();
}

TEST_F(HubTest, AFailedConnectionIsTold) {
  local.listener.reset();
  bool isOver = false;
  EXPECT_FALSE(Finish(Chat().Create(5, [&] { isOver = true; })));
  EXPECT_EQ(Seen(), "通信に失敗しました: 通信に失敗しました。");
  PressOk();
  EXPECT_TRUE(isOver);
  EXPECT_FALSE(Chat().IsConnected());
  EXPECT_FALSE(Finish(CircleRaidHubHandler::Instance->Create()));
  EXPECT_EQ(Seen(), "CircleRaidHub: TODO\u00A0接続に失敗しました。\nStatusCode:14");
}

}
