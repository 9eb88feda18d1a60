#include <gmock/gmock.h>
#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>

#include "base/Clock.h"
#include "base/Log.h"
#include "core/Wire/HubClient.h"
#include "tests/server/Fixture.h"

using namespace Vorn;
using namespace VORN;

namespace hub_calls {

HUB_CONTRACT(ITestHub, (Say, int32_t(Text text)), (Whisper, void(Text text)), (Refuse, void()),
             (Wait, void()), (Missing, void()), (Recite, Text()))
HUB_CONTRACT(ITestHubReceiver, (OnSaid, void(int64_t userId, Text text)))

using TestHub = HubClient<ITestHub>;

struct HubCalls : testing::Test {
  LocalServer local;
  std::mutex mutex;
  std::vector<std::shared_ptr<server::HubPeer>> peers;
  std::atomic<int> gone = 0;
  base::ManualResetEvent entered, released;

  HubCalls() {
    auto& hub = local.hubs.Add<ITestHub>();
    hub.joined = [this](server::HubPeer& peer) {
      std::lock_guard lock(mutex);
      peers.push_back(peer.shared_from_this());
    };
    hub.left = [this](server::HubPeer& peer) {
      std::lock_guard lock(mutex);
      std::erase(peers, peer.shared_from_this());
      ++gone;
    };
    auto say = [this](server::HubPeer& speaker, const Text& text) {
      std::lock_guard lock(mutex);
      for (auto& peer : peers) peer->Push(ITestHubReceiver::OnSaid, speaker.caller.userId, text);
      return int32_t(peers.size());
    };
    hub.On(ITestHub::Say, say);
    hub.On(ITestHub::Whisper, [say](auto& peer, const Text& text) { say(peer, text); });
    hub.On(ITestHub::Refuse, [](auto&) { throw server::Refusal(5, "部屋がありません。"); });
    hub.On(ITestHub::Wait, [this](auto&) { entered.Set(), released.Wait(); });
    hub.On(ITestHub::Recite, [](auto&) { return Text(std::string(100'000, 'x')); });
    local.Listen();
  }
  ~HubCalls() override {
    released.Set();
    local.listener.reset();
  }

  // The main thread of the tests: jobs wait for their turn.
  std::vector<std::function<void()>> jobs;
  std::mutex jobMutex;
  PostJob Post() {
    return [this](std::function<void()> job) {
      std::lock_guard lock(jobMutex);
      jobs.push_back(std::move(job));
    };
  }
  void RunJobs() {
    std::vector<std::function<void()>> due;
    {
      std::lock_guard lock(jobMutex);
      due.swap(jobs);
    }
    for (auto& job : due) job();
  }
};

TEST_F(HubCalls, PushesComeInOrderOnTheThreadThatAskedForThem) {
  auto misaki = local.Login("みさき"), ren = local.Login("蓮");
  std::vector<std::string> heard;
  auto receiver = std::make_shared<HubReceiver>();
  receiver->On(ITestHubReceiver::OnSaid, [&](int64_t userId, const Text& text) {
    heard.push_back(fmt::format("{}:{}", userId, text));
  });
  auto hers = TestHub::ConnectAsync(*misaki, receiver, Post()).Result();
  auto his = TestHub::ConnectAsync(*ren, {}, nullptr).Result();
  // The server may still be taking her in.
  hers->Call(ITestHub::Refuse).Wait();

  std::vector<std::string> expected;
  for (int i = 0; i < 100; ++i) {
    EXPECT_EQ(his->Call(ITestHub::Say, fmt::format("{}回目", i)).Result(), 2);
    expected.push_back(fmt::format("2:{}回目", i));
  }
  EXPECT_TRUE(heard.empty()) << "nothing reaches the receiver before its thread looks";
  // Her own answer comes behind all pushes to her.
  hers->FireAndForget(ITestHub::Whisper, "静か").Wait();
  expected.push_back("1:静か");
  EXPECT_EQ(hers->Call(ITestHub::Say, "終わり").Result(), 2);
  expected.push_back("1:終わり");
  RunJobs();
  EXPECT_EQ(heard, expected);

  his->Call(ITestHub::Say, "誰?").Wait();
  receiver.reset();
  RunJobs();
  EXPECT_EQ(heard.size(), expected.size()) << "nobody listens any more";
}

TEST_F(HubCalls, RefusalsFailTheirCallOnly) {
  auto connection = local.Login("みさき");
  auto hub = TestHub::ConnectAsync(*connection, {}, nullptr).Result();
  auto refused = hub->Call(ITestHub::Refuse);
  refused.Wait();
  HubResult<Nil> result(refused);
  EXPECT_FALSE(result.IsSuccess);
  EXPECT_EQ(result.Status, (RpcStatus{5, "部屋がありません。"}));
  auto missing = hub->Call(ITestHub::Missing);
  missing.Wait();
  EXPECT_EQ(HubResult<Nil>(missing).Status->Code, 2);
  local.failures.Order("ITestHub/Say", {100, "22時まで"}, 1);
  auto ordered = hub->Call(ITestHub::Say, "…");
  ordered.Wait();
  EXPECT_EQ(HubResult<int32_t>(ordered).Status->Code, 100);
  EXPECT_EQ(hub->Call(ITestHub::Say, "まだいる").Result(), 1);

  local.failures.Order("ITestHub/Connect", {100, "22時まで"}, 1);
  EXPECT_THROW(TestHub::ConnectAsync(*connection, {}, nullptr).Result(), RpcError);
}

TEST_F(HubCalls, LinesThatAreToBreakDoSoBeforeTheCallOrAfterIt) {
  auto misaki = local.Login("みさき"), ren = local.Login("蓮");
  auto his = TestHub::ConnectAsync(*ren, {}, nullptr).Result();
  std::atomic<int> carriedOut = 0;
  local.hubs.Add<ITestHub>().On(ITestHub::Missing, [&](auto&) { ++carriedOut; });
  for (auto [order, count] : {std::pair("ITestHub/Missing/lost", 0), std::pair("*/reply", 1)}) {
    auto hub = TestHub::ConnectAsync(*misaki, {}, nullptr).Result(),
         other = TestHub::ConnectAsync(*misaki, {}, nullptr).Result();
    // The server may still be taking her in.
    other->Call(ITestHub::Say, "…").Wait();
    local.failures.Order(order, {14, ""}, 1);
    auto call = hub->Call(ITestHub::Missing);
    call.Wait();
    EXPECT_EQ(HubResult<Nil>(call).Message, CancelledCallMessage);
    EXPECT_EQ(carriedOut, count) << order;
    other->WaitForDisconnect().Wait();
  }
  EXPECT_NO_THROW(his->Call(ITestHub::Missing).Result()) << "other players keep their lines";
}

TEST_F(HubCalls, ASlowLineKeepsItsOrder) {
  auto connection = local.Login("みさき");
  std::vector<std::string> heard;
  std::mutex hearing;
  auto hear = [&](std::string what) {
    std::lock_guard lock(hearing);
    heard.push_back(std::move(what));
  };
  auto receiver = std::make_shared<HubReceiver>();
  receiver->On(ITestHubReceiver::OnSaid, [&](int64_t, const Text& text) { hear(text.Str()); });
  auto hub = TestHub::ConnectAsync(*connection, receiver, nullptr).Result();
  auto milliseconds = [](double count) { return base::TimeSpan::FromMilliseconds(count); };
  local.failures.Delay("ITestHub/Recite/reply", {milliseconds(100), milliseconds(100)}, 1);
  local.failures.Delay("ITestHub/*/reply", {{}, milliseconds(20)}, server::OrderedFailures::Always);
  auto recited = hub->Call(ITestHub::Recite);
  recited.Then([&] { hear("recited"); });
  std::vector<std::string> expected{"recited"};
  for (int i = 0; i < 20; ++i) {
    hub->FireAndForget(ITestHub::Whisper, std::to_string(i));
    expected.push_back(std::to_string(i));
  }
  local.failures.Order("ITestHub/Say", {100, "22時まで"}, 1);
  auto before = base::Clock::Steady();
  local.failures.Delay("ITestHub/Say", {milliseconds(50), milliseconds(50)}, 1);
  auto refused = hub->Call(ITestHub::Say, "…");
  refused.Wait();
  EXPECT_GE(base::Clock::Steady() - before, milliseconds(50)) << "it waits before it is refused";
  EXPECT_EQ(HubResult<int32_t>(refused).Status->Code, 100);
  EXPECT_EQ(heard, expected);
}

TEST_F(HubCalls, DisposingCancelsWhatWaits) {
  auto connection = local.Login("みさき");
  auto hub = TestHub::ConnectAsync(*connection, {}, nullptr).Result();
  auto first = hub->Call(ITestHub::Wait);
  auto second = hub->Call(ITestHub::Say, "x");
  entered.Wait();
  hub->DisposeAsync().Wait();
  for (auto failed : {HubResult<Nil>(first).Message, HubResult<int32_t>(second).Message}) {
    EXPECT_EQ(failed, CancelledCallMessage);
  }
  EXPECT_TRUE(hub->WaitForDisconnect().IsDone());
  EXPECT_THROW(hub->Call(ITestHub::Say, "x").Result(), HubDisposed);
  released.Set();
  while (!gone) base::Cancellation().Sleep(base::TimeSpan::FromMilliseconds(1));
}

TEST_F(HubCalls, WhoReadsSlowlyIsAnsweredAsSlowly) {
  auto connection = local.Login("みさき");
  auto hub = TestHub::ConnectAsync(*connection, {}, nullptr).Result();
  hub->Call(ITestHub::Recite).Then([this] { released.Wait(); });
  // More than the server keeps for somebody who doesn't read.
  std::vector<base::Task<Text>> answers;
  for (int i = 0; i < 300; ++i) answers.push_back(hub->Call(ITestHub::Recite));
  base::Cancellation().Sleep(base::TimeSpan::FromMilliseconds(300));
  released.Set();
  for (auto& answer : answers) EXPECT_EQ(answer.Result().size(), 100'000u);
}

TEST_F(HubCalls, ALostServerEndsEveryConnection) {
  base::Log::SetLevel(base::LogLevel::Error);
  auto connection = local.Login("みさき");
  auto hub = TestHub::ConnectAsync(*connection, {}, nullptr).Result();
  local.listener.reset();
  hub->WaitForDisconnect().Wait();
  EXPECT_TRUE(hub->IsDisposed());
  EXPECT_THROW(TestHub::ConnectAsync(*connection, {}, nullptr).Result(), RpcError);
  base::Log::SetLevel(base::LogLevel::Info);
}

// A call to the hub that is reset as soon as the server has taken it, or left open.
struct ForeignCall : grpc::ClientBidiReactor<grpc::ByteBuffer, grpc::ByteBuffer> {
  grpc::ClientContext context;
  const bool isReset;
  base::Promise<> ended;

  ForeignCall(grpc::GenericStub& server, const std::string& token, bool reset) : isReset(reset) {
    context.AddMetadata("auth-token-bin", token);
    server.PrepareBidiStreamingCall(&context, "/ITestHub/Connect", {}, this);
    StartCall();
  }
  void OnReadInitialMetadataDone(bool) override {
    if (isReset) context.TryCancel();
  }
  // Whoever waits for the end deletes this object next.
  void OnDone(const grpc::Status&) override { base::Promise(ended).Set(); }
};

TEST_F(HubCalls, WhoResetsCallsAllTheTimeIsCutOffAlone) {
  auto misaki = local.Login("みさき"), ren = local.Login("蓮");
  auto his = TestHub::ConnectAsync(*ren, {}, nullptr).Result();
  // gRPC doesn't always notice that a connection was reset, until it writes the next time.
  grpc::ChannelArguments writesSoon;
  writesSoon.SetInt(GRPC_ARG_KEEPALIVE_TIME_MS, 10000);
  grpc::GenericStub server(grpc::CreateCustomChannel(
      fmt::format("127.0.0.1:{}", local.listener->Port()),
      grpc::SslCredentials({.pem_root_certs = local.identity.certificate}), writesSoon));
  // However slow the machine is, all resets come within the same ten seconds.
  base::Clock::SetSpeed(0);
  ForeignCall open(server, misaki->AccessToken(), false);
  for (int i = 0; i <= 100; ++i) ForeignCall(server, misaki->AccessToken(), true).ended.GetTask().Wait();
  open.ended.GetTask().Wait();
  EXPECT_NO_THROW(his->Call(ITestHub::Say, "まだいる").Result());
  base::Clock::SetSpeed(1);
}

TEST_F(HubCalls, NeedALogin) {
  auto connection = local.Connect();
  EXPECT_THROW(TestHub::ConnectAsync(*connection, {}, nullptr).Result(), CipherError);
  connection->SetSession(
      {Bytes(std::string(32, 't')), Bytes(std::string(32, 'k')), Bytes(std::string(16, 'v'))});
  try {
    TestHub::ConnectAsync(*connection, {}, nullptr).Result();
    FAIL();
  } catch (const RpcError& error) {
    EXPECT_EQ(error.Status.Code, server::Unauthenticated);
  }
}

}
