/*
 * Runs a server and its clients in one process and checks what a caller learns from each outcome:
 * a reply, a status from the server, or a message made on the client's side. The `Services`
 * fixture puts handlers into the `LocalServer`, then starts listening; a test logs in, calls
 * through the connection or a `TestServiceClient`, and blocks on `Result()`. Calls that have to
 * stay open go to the `Wait` handler, which the two events of the fixture steer. Some tests go
 * below the connection to its channel, to send bytes or time limits that an ordinary call would
 * not.
 */
#include <gmock/gmock.h>

#include "base/Log.h"
#include "core/Wire/ServerAddress.h"
#include "core/Wire/ServiceClient.h"
#include "tests/server/Fixture.h"

using namespace Vorn;
using namespace VORN;

namespace service_calls {

// `Missing` is part of the contract but gets no handler in the fixture, so a call to it shows how
// the server answers a method that nobody registered.
CONTRACT(ITestService, TestServiceClient, (Join, Plain, Text(Text left, int64_t number, List<int64_t> rest)),
         (WhoAmI, Plain, int64_t()), (Fail, Plain, void(int32_t how)), (Missing, Plain, void()),
         (Wait, Plain, void()), (ClientVersion, Plain, Text()))

struct Services : testing::Test {
  LocalServer local;
  // `entered` tells a test that a `Wait` call has reached its handler, and `released` lets the
  // handlers go. Both stay set until they are reset, so one `Set` of `released` frees every
  // blocked handler, and a test that waits for `entered` a second time has to reset it first.
  base::ManualResetEvent entered, released;

  Services() {
    // The answer joins the text, the number and the size of the list: "猫", -7 and a list of two
    // give "猫-72". A wrong or lost argument therefore shows in the reply.
    local.services.On(ITestService::Join,
                      [](auto&, const Text& left, int64_t number, const List<int64_t>& rest) {
                        return Text(fmt::format("{}{}{}", left, number, rest.size()));
                      });
    local.services.On(ITestService::WhoAmI, [](const server::Caller& caller) { return caller.userId; });
    // 1 throws a refusal, whose code and text are meant for the caller; another number throws an
    // ordinary exception, whose text must stay on the server.
    local.services.On(ITestService::Fail, [](auto&, int32_t how) {
      if (how == 1) throw server::Refusal(2000, "アカウントは停止されています。");
      throw std::logic_error("a secret of the server");
    });
    local.services.On(ITestService::Wait, [this](auto&) { entered.Set(), released.Wait(); });
    local.services.On(ITestService::ClientVersion,
                      [](const server::Caller& caller) { return Text(caller.applicationVersion); });
    local.Listen();
  }
  // The order matters. Handlers may still be blocked, so they are released first, and then the
  // listener ends. Left to the members' own destruction, the events would go before `local`, and a
  // running handler could use them after their end.
  ~Services() override {
    released.Set();
    local.listener.reset();
  }
};

TEST_F(Services, AnswerUnderTheKeysOfTheSession) {
  auto misaki = local.Login("みさき"), ren = local.Login("蓮");
  auto joined = misaki->Call(ITestService::Join, "猫", -7, List<int64_t>{1, 2}).Result();
  EXPECT_TRUE(joined.IsSuccess());
  EXPECT_EQ(joined.Response, "猫-72");
  EXPECT_NE(misaki->Call(ITestService::WhoAmI).Result().Response,
            ren->Call(ITestService::WhoAmI).Result().Response);
  // The ids differ because there are two players; the keys differ because each login makes its
  // own.
  EXPECT_NE(misaki->CipherInterceptor().SessionKey, ren->CipherInterceptor().SessionKey);
}

TEST_F(Services, ACallMayHaveSettingsOfItsOwn) {
  TestServiceClient client(local.Login("みさき"));
  auto now = base::Clock::OffsetNow();
  auto hour = base::TimeSpan::FromHours(1);
  base::Cancellation cancelled;
  // Cancelled before the call is made, so the outcome doesn't depend on timing.
  cancelled.Cancel();
  CallOptions other{.Headers = {{"x-application_version", "9"}}};
  // Each row derives a client with one or more settings and names the outcome it should have. In
  // "all but the name" the deadline `now` would have failed the call, but `WithOptions` puts
  // options without a deadline in its place, so the answer is "9". The host isn't part of that
  // exchange: "elsewhere" still leads to status 16 after `WithOptions`. The last row uses `client`
  // itself, to show that deriving the others left it unchanged.
  struct {
    const char* name;
    TestServiceClient client;
    std::string outcome;
  } cases[] = {
      {"headers", client.WithHeaders(other.Headers), "9"},
      {"a clone of it", client.WithHeaders(other.Headers).Clone(), "9"},
      {"deadline to come", client.WithDeadline(now + hour), "1.0.0"},
      {"deadline that has passed", client.WithDeadline(now + -hour), "status 4"},
      {"cancellation", client.WithCancellationToken(cancelled), CancelledCallMessage},
      {"a name of the server", client.WithHost("localhost"), "1.0.0"},
      {"somebody else's name", client.WithHost("elsewhere"), "status 16"},
      {"all but the name", client.WithDeadline(now).WithHost("localhost").WithOptions(other), "9"},
      {"all, and another's name kept", client.WithHost("elsewhere").WithOptions(other), "status 16"},
      {"none", client, "1.0.0"},
  };
  for (auto& one : cases) {
    auto result = one.client.Call(ITestService::ClientVersion).Result();
    std::string outcome = result.IsSuccess() ? result.Response : result.Message;
    // A status other than 0 takes precedence over the message. What remains is the version on
    // success, or the local message when no status came, as with the cancelled call.
    if (result.Status && result.Status->Code) outcome = fmt::format("status {}", result.Status->Code);
    EXPECT_EQ(outcome, one.outcome) << one.name;
  }
  // A client without a connection yields a failed result instead of throwing.
  EXPECT_EQ(TestServiceClient(nullptr).Call(ITestService::WhoAmI).Result().Message, FailedCallMessage);
}

TEST_F(Services, ManyCallsAtOnceKeepTheirOwnKeysAndAnswers) {
  auto connection = local.Login("みさき");
  std::vector<base::Task<ServiceResult<Text>>> calls;
  std::vector<base::Task<ServiceResult<Ref<RequirementVersionInfo>>>> checks;
  for (int i = 0; i < 500; ++i) {
    // A null list arrives as an empty one, so the reply ends in 0: number 12 gives "n120".
    calls.push_back(connection->Call(ITestService::Join, "n", i, nullptr));
    checks.push_back(connection->Call(IRequirementVersionService::GetRequirementVersionAsync));
  }
  // Results are read by index, whatever the order in which they finished, so a reply handed to the
  // wrong call would show as a wrong number.
  for (int i = 0; i < 500; ++i) {
    EXPECT_EQ(calls[i].Result().Response, fmt::format("n{}0", i));
    EXPECT_EQ(checks[i].Result().Response->ApiServer, "127.0.0.1");
  }
}

TEST_F(Services, EveryRefusalReachesThePlayer) {
  auto connection = local.Login("みさき");
  auto refused = connection->Call(ITestService::Fail, 1).Result();
  EXPECT_FALSE(refused.IsSuccess());
  EXPECT_EQ(refused.Status, (RpcStatus{2000, "アカウントは停止されています。"}));
  // A status and a local message exclude each other here: the server's text is in `Status`, and
  // `Message` stays null.
  EXPECT_TRUE(refused.Message.IsNull());

  // The level is not part of the fixture, so it is put back to Info by hand after the call;
  // otherwise the tests that follow would run with Error.
  base::Log::SetLevel(base::LogLevel::Error);
  EXPECT_EQ(connection->Call(ITestService::Fail, 2).Result().Status, (RpcStatus{2, ""})) << "nothing leaks";
  base::Log::SetLevel(base::LogLevel::Info);
  EXPECT_EQ(connection->Call(ITestService::Missing).Result().Status->Code, 2);

  // The path is given without its leading slash, and the last argument is how many calls fail: two
  // get status 100, the third reaches the handler again.
  local.failures.Order("ITestService/WhoAmI", {100, "22時まで"}, 2);
  EXPECT_EQ(connection->Call(ITestService::WhoAmI).Result().Status, (RpcStatus{100, "22時まで"}));
  EXPECT_EQ(connection->Call(ITestService::WhoAmI).Result().Status->Code, 100);
  EXPECT_TRUE(connection->Call(ITestService::WhoAmI).Result().IsSuccess());
}

TEST_F(Services, NobodyGetsInWithoutASession) {
  auto early = local.Connect()->Call(ITestService::WhoAmI).Result();
  // No status, because the failure arises on the client before anything reaches the server.
  EXPECT_FALSE(early.Status);
  EXPECT_EQ(early.Message, FailedCallMessage) << "nothing is sent before the login";

  auto connection = local.Login("みさき");
  auto session = SessionData{connection->AccessToken(), connection->CipherInterceptor().SessionKey,
                             connection->CipherInterceptor().SessionIv};
  // One flipped bit spoils the token while key and IV stay right, so the refusal can only come
  // from the token.
  session.Token[0] ^= 1;
  connection->SetSession(session);
  EXPECT_EQ(connection->Call(ITestService::WhoAmI).Result().Status->Code, server::Unauthenticated);
}

TEST_F(Services, NonsenseGetsAStatus) {
  auto connection = local.Login("みさき");
  // Sends a body as it stands, past the enciphering that `Connection::Call` does. The token has to
  // be added by hand; as it is valid, the status that comes back is about the path or the body.
  auto raw = [&](const std::string& path, std::string_view body) {
    base::Promise<Channel::Reply> promise;
    connection->GetChannel()->Call(path, {.Headers = {{"auth-token-bin", connection->AccessToken()}}}, body,
                                   [promise](Channel::Reply reply) { promise.Set(std::move(reply)); });
    return promise.GetTask().Result().status.Code;
  };
  auto& cipher = connection->CipherInterceptor();
  KeyPair keys{cipher.SessionKey, cipher.SessionIv};
  EXPECT_EQ(raw("/ITestService/WhoAmI", "no cipher"), server::InvalidArgument);
  // Enciphered with the right keys, but the plain text isn't a valid request, so this gets past
  // the cipher and fails when the arguments are read.
  EXPECT_EQ(raw("/ITestService/Join", MessageCipher::Encipher(keys, "\xff")), server::InvalidArgument);
  EXPECT_EQ(raw("/ITestService/Join", ""), server::InvalidArgument);
  EXPECT_EQ(raw("/Control/Order", "stop"), server::PermissionDenied);
  for (auto* path : {"", "Connect", "/Connect", "//Connect", "/ITestService"})
    EXPECT_NE(raw(path, ""), 0) << path;
  EXPECT_EQ(raw("/", ""), server::InvalidArgument);
  // After all the nonsense the same connection must still serve an ordinary call.
  EXPECT_TRUE(connection->Call(ITestService::WhoAmI).Result().IsSuccess());
}

TEST_F(Services, AnAnswerThatMakesNoSenseIsNoSuccess) {
  auto connection = local.Login("みさき");
  // The same path, read as another type.
  Method<ITestService, Ref<SessionData>()> wrong("WhoAmI");
  // The server answers with success and a number; the client can't read it as `SessionData`. The
  // failure is therefore local and has no status.
  auto result = connection->Call(wrong).Result();
  EXPECT_FALSE(result.IsSuccess());
  EXPECT_FALSE(result.Status);
  EXPECT_EQ(result.Message, FailedCallMessage);
}

TEST_F(Services, ACallThatIsNotAnsweredInTimeTellsWhetherTheLineIsDead) {
  auto connection = local.Login("みさき");
  auto channel = connection->GetChannel();
  // Calls the channel directly, so that the limit of one second, the last argument, belongs to the
  // channel's call. The handler stays blocked, so the call can end only by that limit.
  auto waitASecond = [&] {
    base::Promise<int32_t> promise;
    channel->Call(
        ITestService::Wait.Path(), {.Headers = {{"auth-token-bin", connection->AccessToken()}}},
        MessageCipher::Encipher(
            {connection->CipherInterceptor().SessionKey, connection->CipherInterceptor().SessionIv},
            ITestService::Wait.Request()),
        [promise](Channel::Reply reply) { promise.Set(reply.status.Code); }, 1);
    return promise.GetTask();
  };
  auto late = waitASecond();
  // Answered while `late` is still open. This reply is what keeps the channel from counting as
  // silent when `late` runs out.
  EXPECT_TRUE(connection->Call(ITestService::WhoAmI).Result().IsSuccess());
  EXPECT_EQ(late.Result(), RpcStatus::DeadlineExceeded);
  EXPECT_FALSE(channel->IsSilent()) << "others are answered";

  TestServiceClient client(connection);
  base::Cancellation cancellation;
  // Kept to show that neither a short deadline nor a cancellation counts as hearing from the
  // server.
  auto heard = channel->Heard();
  auto cancelled = client.WithCancellationToken(cancellation).Call(ITestService::Wait);
  auto soon = base::Clock::OffsetNow() + base::TimeSpan::FromMilliseconds(100);
  auto hasty = client.WithDeadline(soon).Call(ITestService::Wait).Result();
  EXPECT_EQ(hasty.Status->Code, RpcStatus::DeadlineExceeded);
  cancellation.Cancel();
  EXPECT_EQ(cancelled.Result().Message, CancelledCallMessage);
  EXPECT_FALSE(channel->IsSilent()) << "the caller was in a hurry";
  EXPECT_EQ(channel->Heard(), heard);

  // The same limit as before, but this time nothing else is answered meanwhile, and the channel is
  // now held to be silent.
  EXPECT_EQ(waitASecond().Result(), RpcStatus::DeadlineExceeded);
  EXPECT_TRUE(channel->IsSilent());

  // The session goes on over another connection, and what waits on this one ends.
  entered.Reset();
  auto waiting = connection->Call(ITestService::Wait);
  entered.Wait();
  connection->Renew();
  EXPECT_EQ(waiting.Result().Status->Code, RpcStatus::Unavailable);
  EXPECT_TRUE(connection->Call(ITestService::WhoAmI).Result().IsSuccess());
  EXPECT_FALSE(connection->GetChannel()->IsSilent());
  released.Set();
}

TEST_F(Services, ShuttingDownCancelsWhatIsUnderWay) {
  auto connection = local.Login("みさき");
  auto waiting = connection->Call(ITestService::Wait);
  // Makes sure the call is in its handler, so that the shutdown meets a call under way. `released`
  // isn't set until the end, so only the cancellation can finish it.
  entered.Wait();
  auto end = connection->ShutdownAsync();
  EXPECT_EQ(waiting.Result().Message, CancelledCallMessage);
  end.Wait();
  EXPECT_FALSE(connection->Call(ITestService::WhoAmI).Result().IsSuccess());
  EXPECT_EQ(connection->State(), ChannelState::Shutdown);
  released.Set();
}

TEST_F(Services, TheServerEndsAndComesBackOnTheSamePort) {
  auto connection = local.Login("みさき");
  auto port = local.listener->Port();
  local.listener.reset();
  EXPECT_EQ(connection->Call(ITestService::WhoAmI).Result().Status->Code, 14);
  // Passing the old port matters: clients that know the address can find the server again.
  local.Listen(port);
  EXPECT_EQ(local.listener->Port(), port);
  // This method needs no login, so a fresh connection is enough to show that the server is back.
  EXPECT_TRUE(
      local.Connect()->Call(IRequirementVersionService::GetRequirementVersionAsync).Result().IsSuccess());
}

TEST_F(Services, OnlyTheRightServerIsTrusted) {
  TemporaryFolder folder;
  // The new folder holds no identity, so one is made whose certificate isn't that of the running
  // server. The client trusts only this one and gets 14, the same status as when no server
  // listens.
  auto other = server::Identity::LoadOrMake(folder.path);
  Connection stranger("127.0.0.1", local.listener->Port(), ChannelCredentials::Tls(other.certificate));
  EXPECT_EQ(stranger.Call(IRequirementVersionService::GetRequirementVersionAsync).Result().Status->Code, 14);
}

}
