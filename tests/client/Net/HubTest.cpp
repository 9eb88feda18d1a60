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
    Finish(Chat().Join());
    EXPECT_TRUE(Chat().IsJoined());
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
  // So many seconds at most. Once the connection has been given up, the end of its calls is a matter of
  // threads, and the clock waits for them.
  template <class T> static void WaitFor(const base::Task<T>& call, double seconds) {
    RunUntil([&, end = base::Clock::Steady() + base::TimeSpan::FromSeconds(seconds),
              channel = WebApi::Current()->GetChannel()] {
      if (call.IsDone()) return true;
      if (WebApi::Current()->GetChannel() != channel) return false;
      base::Clock::Advance(base::TimeSpan::FromMilliseconds(100));
      return base::Clock::Steady() > end;
    });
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
  local.failures.Order("IChatHub/JoinChatAsync", {7, ""}, 1);
  Cut();
  RunUntil([&] { return joined == 2; });
  EXPECT_EQ(connected, 3);
  RunUntil([&] { return PeerCount() == 1; });
  Say(3, "おかえり");
  RunUntil([&] { return heard.size() == 3; });

  // Also when the whole server has been away.
  int port = local.listener->Port();
  local.listener.reset();
  RunUntil([] { return Watch().IsChatHubReconnecting(); });
  // Longer than three attempts would take: they begin only when the channel stands.
  Run(10);
  EXPECT_EQ(Seen(), "");
  EXPECT_TRUE(Chat().IsConnected()) << "it has only dropped";
  local.Listen(port);
  RunUntil([&] { return joined == 3 && !Watch().IsChatHubReconnecting(); });
  Say(3, "!");
  RunUntil([&] { return heard.size() == 4; });
  Run(1);
  EXPECT_EQ(heard.size(), 4u);
}

TEST_F(HubTest, AfterThreeAttemptsTheGameReturnsToTheTitle) {
  Connect();
  local.failures.Order("IChatHub/JoinChatAsync", {7, ""}, 3);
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

TEST_F(HubTest, ASilentConnectionIsGivenUpForAnotherOne) {
  local.hubs.Add<IChatHub>().On(IChatHub::LeaveChatAsync, [&](auto&) { released.Wait(); });
  Connect();
  auto call = Chat().Call(IChatHub::LeaveChatAsync);
  WaitFor(call, 7);
  EXPECT_FALSE(call.IsDone()) << "a slow answer is waited for";
  WaitFor(call, 30);
  EXPECT_TRUE(call.IsFaulted());
  RunUntil([&] { return joined == 2 && !Watch().IsChatHubReconnecting(); });
  released.Set();
}

TEST_F(HubTest, ALongCallIsWaitedForWhileTheChatAnswers) {
  std::atomic<bool> isDead = false;
  local.services.On(ICardService::GetDeckList, [&](auto&) {
    released.Wait();
    return List<Ref<UserDeckInfo>>::Empty();
  });
  local.hubs.Add<IChatHub>().On(IChatHub::GetJoinedUserAsync, [&](auto&, int64_t) -> Ref<JoinedUsersInfo> {
    if (isDead) released.Wait();
    return nullptr;
  });
  Connect();
  auto call = WebApi::Call(ICardService::GetDeckList);
  RunUntil([&, end = base::Clock::Steady() + base::TimeSpan::FromSeconds(40)] {
    // Here the clock runs faster than any answer can come.
    if (!Chat().IsWaiting()) base::Clock::Advance(base::TimeSpan::FromMilliseconds(100));
    return base::Clock::Steady() > end;
  });
  EXPECT_FALSE(call.IsDone());
  isDead = true;
  WaitFor(call, 40);
  EXPECT_TRUE(call.IsDone() && !call.Result().IsSuccess());
  released.Set();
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
  Watch().MonitorChatHub();
  EXPECT_FALSE(Watch().IsChatHubMonitored()) << "nobody has said that the new channel stands";
  Watch().Reset();
  Window().Push({.kind = engine::WindowEvent::Kind::Resume});
  Run(7);
  EXPECT_EQ(connected, 1);
  EXPECT_EQ(Seen(), "");
  Connect();
  EXPECT_EQ(connected, 2);
}

TEST_F(HubTest, AWatcherThatIsEndedLeavesNoHubBehind) {
  local.hubs.Add<IChatHub>().On(IChatHub::JoinChatAsync, [&](auto&) {
    ++joined;
    released.Wait();
  });
  // A hub that was never connected counts as dropped.
  Watch().MonitorChatHub();
  RunUntil([&] { return joined == 1; });
  Watch().Reset();
  EXPECT_FALSE(Watch().IsChatHubMonitored() || Watch().IsChatHubReconnecting() || Chat().IsConnected());
  released.Set();
  RunUntil([&] { return PeerCount() == 0; });
  EXPECT_EQ(Seen(), "");
}

TEST_F(HubTest, AScreenAndTheWatcherConnectingAtOnceLeaveOneHub) {
  auto byScreen = engine::StartRoutine(Chat().Create(5));
  auto byWatcher = engine::StartRoutine(Chat().ReConnect());
  RunUntil([&] { return !byScreen.IsRunning() && !byWatcher.IsRunning(); });
  RunUntil([&] { return connected == 2 && PeerCount() == 1; });
  EXPECT_TRUE(Finish(Chat().Rejoin()));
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

TEST_F(HubTest, EveryHubComesBackItsOwnWayOrSaysWhichIsLost) {
  std::atomic<int> rejoined = 0;
  auto serve = [&]<class Row>(const Row& rejoin) {
    local.hubs.Add<typename Row::Contract>().On(rejoin, [&](auto&) { ++rejoined; });
    return std::string(Row::Contract::Name) + "/Connect";
  };
  MultiBattleHubHandler::Instance->InRoom = true;
  struct {
    HubOwner& owner;
    void (ReconnectHubManager::*monitor)();
    std::string connect;
    std::string lost;
  } cases[] = {
      {*CircleRaidHubHandler::Instance, &ReconnectHubManager::MonitorCircleRaidHub,
       serve(ICircleRaidHub::JoinAsync), "サークルレイド"},
      {*MultiBattleHubHandler::Instance, &ReconnectHubManager::MonitorMultiBattleHub,
       serve(IMultiBattleHub::ReconnectAsync), "バトル"},
      {*TutorialBattleHubHandler::Instance, &ReconnectHubManager::MonitorTutorialBattleHub,
       serve(ITutorialBattleHub::ReconnectAsync), "チュートリアルバトル"},
  };
  for (auto& [owner, monitor, connect, lost] : cases) {
    SCOPED_TRACE(connect);
    EXPECT_FALSE(Finish(owner.Rejoin())) << "a join without a hub";
    rejoined = 0;
    (Watch().*monitor)();
    RunUntil([&] { return rejoined == 1; });
    // Answers come in order, so the watcher's has come too.
    EXPECT_TRUE(Finish(owner.Rejoin()));
    engine::Loop::RunFrame();

    local.failures.Order(connect, {14, ""}, 3);
    owner.Drop();
    RunUntil([] { return !Seen().empty(); });
    EXPECT_EQ(Seen(), "情報: " + lost + "の接続に失敗しました。タイトル画面に戻ります。");
    PressOk();
    RunUntil([] { return engine::Scenes::Current() == "Start" && !SceneManager::IsCovered(); });
  }
}

TEST_F(HubTest, AHubThatWasDisposedOrNeverJoinedIsConnectedAnew) {
  local.hubs.Add<ICircleRaidHub>();
  auto& raid = *CircleRaidHubHandler::Instance;
  EXPECT_FALSE(raid.IsConnected());
  EXPECT_TRUE(Finish(raid.Create()) && raid.IsConnected());
  auto unjoined = raid.CircleRaidHub();
  raid.OnJoinFailed();
  EXPECT_FALSE(raid.IsConnected());
  EXPECT_TRUE(Finish(raid.Create()) && raid.IsConnected());
  EXPECT_TRUE(unjoined->IsDisposed());

  Finish(WebApi::ShutdownChannel());
  EXPECT_FALSE(raid.IsConnected());
  EXPECT_TRUE(raid.CircleRaidHub()->IsDisposed());
  Login("蓮");
  EXPECT_TRUE(Finish(raid.Create()) && raid.IsConnected());
}

TEST_F(HubTest, EveryEndOfACallHasOneResultAndItsDialog) {
  local.hubs.Add<IChatHub>().On(IChatHub::LeaveChatAsync, [&](auto&) {
    entered.Set();
    released.Wait();
  });
  auto told = [](base::Task<Nil> call) {
    auto result = Finish(WebApi::CallHub(call));
    EXPECT_TRUE(!result.IsSuccess && result.IsProcessed);
    auto seen = Seen();
    DialogManager::Instance()->AllClose();
    return seen;
  };
  EXPECT_TRUE(Finish(Chat().Create(5)));
  local.failures.Order("IChatHub/JoinChatAsync", {100, "22時まで"}, 1);
  EXPECT_EQ(told(Chat().Call(IChatHub::JoinChatAsync)), "メンテナンス中: 22時まで");

  auto waiting = Chat().Call(IChatHub::LeaveChatAsync);
  entered.Wait();
  Cut();
  EXPECT_EQ(told(waiting), ServerAwaySeen);
  EXPECT_EQ(told(Chat().Call(IChatHub::JoinChatAsync)), ServerAwaySeen);
  released.Set();
  RunUntil([&] { return PeerCount() == 0; });
}

TEST_F(HubTest, EveryKindOfMessageFindsItsReceiverOnTheMainThread) {
  auto hear = [this, main = std::this_thread::get_id()](std::string kind) {
    return [=, this](int64_t room, auto&) {
      EXPECT_EQ(std::this_thread::get_id(), main);
      heard.push_back(std::to_string(room) + " " + kind);
    };
  };
  Chat().ReceiveClientChat = nullptr;
  Chat().ReceiveStampChat = hear("stamp");
  Chat().ReceiveSystemChat = hear("system");
  Chat().ReceiveGiftChat = hear("gift");
  Connect();
  Say(3, "nobody listens");
  {
    std::lock_guard lock(mutex);
    auto& peer = *peers.at(0);
    peer.Push(IChatHubReceiver::OnLeaveCircleChat, 3, nullptr);
    peer.Push(IChatHubReceiver::OnReceiveCircleStampMessage, 3, ChatStampMessage());
    peer.Push(IChatHubReceiver::OnReceiveDirectStampMessage, ChatStampMessage());
    peer.Push(IChatHubReceiver::OnReceiveCircleSystemMessage, 4, ChatSystemMessage());
    peer.Push(IChatHubReceiver::OnReceiveDirectSystemMessage, ChatSystemMessage());
    peer.Push(IChatHubReceiver::OnReceiveGiftMessage, ChatGiftMessage());
  }
  RunUntil([&] { return heard.size() == 5; });
  EXPECT_THAT(heard, ElementsAre("3 stamp", "0 stamp", "4 system", "0 system", "0 gift"));
}

TEST_F(HubTest, UnreadCountsReachEachObserverOnceWhileItLives) {
  auto &first = engine::Object::Create("First"), &second = engine::Object::Create("Second");
  for (auto* observer : {&first, &second, &first}) {
    Chat().Subscribe(*observer, [this, name = observer == &first ? "first " : "second "](int64_t id) {
      heard.push_back(name + std::to_string(id));
    });
  }
  Chat().UpdateNum(3);
  first.Destroy();
  engine::Loop::RunFrame();
  Chat().UpdateNum(4);
  EXPECT_THAT(heard, ElementsAre("first 3", "second 3", "second 4"));
}

TEST_F(HubTest, AFailedConnectionIsTold) {
  Allow("connecting a hub");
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
