/*
 * Runs the real server binary as a child process in a temporary home and drives it through
 * connections, signals and the files it keeps there. The fixture spawns the program, polls the
 * address file until the new process has written it, and hands that address to the test, which
 * builds its connections from it. The process id is the shared state: it decides what gets
 * signalled and reaped, and a test that waits by itself must set it back to zero. Several tests
 * end the server and start it again in the same home to see what survived.
 */
#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/Home.h"
#include "core/Shared/Hubs/ChatHub.h"
#include "core/Shared/Services/UserService.h"
#include "core/Wire/Connection.h"
#include "core/Wire/HubClient.h"
#include "core/Wire/ServerAddress.h"
#include "tests/server/Fixture.h"

using namespace Vorn;
using namespace VORN;

namespace {

// The real program in a home of its own.
struct RealServer {
  TemporaryFolder folder;
  // Refers to the member above, so a copied RealServer would still point at the folder of the
  // first.
  const std::filesystem::path& home = folder.path;
  // Zero means that there is no child left to end.
  pid_t process = 0;

  // The body runs before the members are destroyed, so the process is gone before the destructor
  // of its folder runs.
  ~RealServer() {
    if (process) End(SIGKILL);
  }

  // Leaves the member process alone, so a test can launch a second program beside the running one.
  // Whoever calls this must wait for the returned id.
  pid_t Spawn() {
    auto program = std::filesystem::canonical("/proc/self/exe").parent_path() / "vorn-server";
    auto variable = "VORN_HOME=" + home.string();
    char* arguments[] = {const_cast<char*>(program.c_str()), nullptr};
    // Under the address sanitizer, memory that was freed would else count as held.
    std::string sanitizer = "ASAN_OPTIONS=quarantine_size_mb=1";
    // This is the child's whole environment; nothing is inherited from the test.
    char* environment[] = {variable.data(), sanitizer.data(), nullptr};
    pid_t id = 0;
    // posix_spawn returns an error number instead of -1, so anything but zero is a failure.
    if (posix_spawn(&id, program.c_str(), nullptr, nullptr, arguments, environment))
      throw std::runtime_error("spawn");
    return id;
  }
  // A file left by an earlier run in the same home still holds the old process id, so only an
  // address with the new id counts.
  ServerAddress Start() {
    process = Spawn();
    for (;;) {
      auto address = ServerAddress::Read(home / "server.address");
      if (address && address->ProcessId == process) return *address;
      // With WNOHANG the result is 0 while the child runs and its id once it has ended, so a
      // failed start throws instead of polling forever.
      if (waitpid(process, nullptr, WNOHANG) == process) throw std::runtime_error("The server ended");
      usleep(10'000);
    }
  }
  // Clears the id before waiting, so the destructor does not signal a reaped process. The result
  // is the raw wait status: 0 is a normal exit with code 0, while a death by SIGKILL gives a
  // nonzero one.
  int End(int signal) {
    kill(process, signal);
    return Wait(std::exchange(process, 0));
  }
  static int Wait(pid_t id) {
    int status = 0;
    waitpid(id, &status, 0);
    return status;
  }
};

struct ServerProcess : testing::Test, RealServer {};

TEST_F(ServerProcess, AHugeMessageIsNotHeldWholeAndCutsNobodyElse) {
  auto address = Start();
  Connection honest(address.Host, address.Port, ChannelCredentials::Tls(address.Certificate));
  LoginAs(honest, "みさき");
  auto hub = HubClient<IChatHub>::ConnectAsync(honest, {}, nullptr).Result();
  grpc::SslCredentialsOptions trust;
  trust.pem_root_certs = address.Certificate;
  grpc::GenericStub stub(
      grpc::CreateChannel(fmt::format("{}:{}", address.Host, address.Port), grpc::SslCredentials(trust)));
  // VmHWM is the peak of resident memory in kilobytes. It keeps memory that was freed again, so
  // even a short spike shows in the difference.
  auto peakMegabytes = [&] {
    std::ifstream status(fmt::format("/proc/{}/status", process));
    std::string word;
    while (status >> word && word != "VmHWM:") {
    }
    int64_t kilobytes = 0;
    status >> kilobytes;
    return kilobytes / 1024;
  };
  auto before = peakMegabytes();

  // The copies share one counted buffer, so 1024 slices of 1 MiB make a gigabyte message without a
  // gigabyte in the test.
  std::vector<grpc::Slice> slices(1024, grpc::Slice(std::string(1 << 20, 'x')));
  grpc::ByteBuffer gigabyte(slices.data(), slices.size()), reply;
  grpc::ClientContext context;
  base::Promise<bool> isAccepted;
  stub.UnaryCall(&context, "/IRegistrationService/CreateAccountAsync", {}, &gigabyte, &reply,
                 [&](grpc::Status status) { isAccepted.Set(status.ok()); });
  EXPECT_FALSE(isAccepted.GetTask().Result());
  EXPECT_LT(peakMegabytes() - before, 100);

  EXPECT_FALSE(hub->IsDisposed());
  EXPECT_TRUE(honest.Call(IRequirementVersionService::GetRequirementVersionAsync).Result().IsSuccess());
}

TEST_F(ServerProcess, APlayerComesInFromTheEntryCheckToTheSession) {
  auto address = Start();
  auto credentials = ChannelCredentials::Tls(address.Certificate);
  Connection entry(address.Host, address.Port, credentials);
  auto version = entry.Call(IRequirementVersionService::GetRequirementVersionAsync).Result();
  ASSERT_TRUE(version.IsSuccess());
  EXPECT_FALSE(version.Response->NeedUpdate);
  entry.ShutdownAsync().Wait();

  Connection api(version.Response->ApiServer, address.Port, credentials);
  std::string uuid = "0b3c5a52-7d0e-4b7e-9d55-1f2a3b4c5d6e";
  auto created = api.Call(IRegistrationService::CreateAccountAsync, uuid, "みさき", UserGender::Man).Result();
  ASSERT_TRUE(created.IsSuccess());
  // Another uuid with the same name, so the name alone causes the refusal.
  auto again =
      api.Call(IRegistrationService::CreateAccountAsync, std::string(36, '1'), "みさき", UserGender::Man)
          .Result();
  EXPECT_EQ(again.Status->Detail, "その名前はすでに使われています。");

  auto session = api.Call(IAuthenticationService::CreateAccessTokenAsync, uuid, created.Response).Result();
  ASSERT_TRUE(session.IsSuccess());
  api.SetSession(*session.Response);
  EXPECT_TRUE(api.IsAuthed());
  auto header = api.Call(IHeaderService::GetHeaderInfoAsync).Result();
  ASSERT_TRUE(header.IsSuccess());
  EXPECT_EQ(header.Response->UserInfo->Name, "みさき");
  EXPECT_EQ(header.Response->UserInfo->Code, created.Response);

  auto stranger =
      api.Call(IAuthenticationService::CreateAccessTokenAsync, std::string(36, '0'), created.Response)
          .Result();
  EXPECT_TRUE(stranger.Status->Detail.starts_with("アカウントが見つかりません。"));
}

TEST_F(ServerProcess, AKilledServerFailsTheCallUnderWay) {
  auto address = Start();
  Connection connection(address.Host, address.Port, ChannelCredentials::Tls(address.Certificate));
  EXPECT_TRUE(connection.Call(IRequirementVersionService::GetRequirementVersionAsync).Result().IsSuccess());
  kill(process, SIGSTOP);
  // WUNTRACED lets the wait return once the child has stopped. Without it the call below could
  // still be answered.
  waitpid(process, nullptr, WUNTRACED);
  auto call = connection.Call(IRequirementVersionService::GetRequirementVersionAsync);
  usleep(50'000);
  EXPECT_FALSE(call.IsDone());
  End(SIGKILL);
  // 14 is UNAVAILABLE in gRPC.
  EXPECT_EQ(call.Result().Status->Code, 14);

  auto next = Start();
  EXPECT_EQ(next.Port, address.Port);
  EXPECT_EQ(next.Certificate, address.Certificate);
}

TEST_F(ServerProcess, WhatWasAnsweredOutlivesAKill) {
  auto address = Start();
  auto connect = [&] {
    return std::make_unique<Connection>(address.Host, address.Port,
                                        ChannelCredentials::Tls(address.Certificate));
  };
  auto connection = connect();
  LoginAs(*connection, "みさき");
  // Copied out because the connection is replaced after the restart.
  SessionData session{connection->AccessToken(), connection->CipherInterceptor().SessionKey,
                      connection->CipherInterceptor().SessionIv};
  int answered = 0;
  base::ManualResetEvent isUnderWay;
  std::thread killer([&] {
    isUnderWay.Wait();
    End(SIGKILL);
  });
  while (connection->Call(IUserService::UpdateProfileIntroductionAsync, std::to_string(answered + 1))
             .Result()
             .IsSuccess()) {
    if (++answered == 20) isUnderWay.Set();
  }
  // Frees the killer when a call failed before the twentieth; otherwise join would hang.
  isUnderWay.Set();
  killer.join();
  ASSERT_GE(answered, 20);

  address = Start();
  connection = connect();
  connection->SetSession(session);
  auto header = connection->Call(IHeaderService::GetHeaderInfoAsync).Result();
  ASSERT_TRUE(header.IsSuccess()) << "the session is kept too";
  int kept = std::stoi(header.Response->UserInfo->Introduction);
  // If 25 calls were answered and the 26th was under way at the kill, the text may be 25 or 26,
  // but nothing older.
  EXPECT_TRUE(kept == answered || kept == answered + 1) << kept << " of " << answered;

  End(SIGTERM);
  base::ReplaceFile(home / "Shop.txt", "# Nothing is sold any more.\n");
  base::ReplaceFile(home / "vorn.ini", "[Server]\nRulesFolder=" + home.string() + "\n");
  address = Start();
  connection = connect();
  connection->SetSession(session);
  EXPECT_FALSE(connection->Call(IHeaderService::GetHeaderInfoAsync).Result().IsSuccess())
      << "the open game still shows the old prices";
}

TEST_F(ServerProcess, NoFileHoldsWhatOpensAnAccount) {
  auto address = Start();
  Connection connection(address.Host, address.Port, ChannelCredentials::Tls(address.Certificate));
  std::string uuid = "0b3c5a52-7d0e-4b7e-9d55-1f2a3b4c5d6e", password = "geheim123", guess = "geheim124";
  auto code = connection.Call(IRegistrationService::CreateAccountAsync, uuid, "みさき", UserGender::Man)
                  .Result()
                  .Response;
  auto session =
      connection.Call(IAuthenticationService::CreateAccessTokenAsync, uuid, code).Result().Response;
  connection.SetSession(*session);
  ASSERT_TRUE(connection.Call(IUserService::CreateInheritedPassword, password).Result().IsSuccess());
  // A wrong password is sent too, so that the search below covers failed attempts.
  connection.Call(IRegistrationService::ExecuteInheritedPassword, code, guess, uuid).Wait();
  std::string wayBack = connection.Call(IUserService::DeleteUserAsync).Result().Response->Password;
  End(SIGKILL);

  std::string all;
  for (auto& file : std::filesystem::directory_iterator(home)) {
    all += base::ReadFile(file);
    if (file.path().extension() == ".log") continue;
    EXPECT_EQ(file.status().permissions() & std::filesystem::perms::others_read, std::filesystem::perms::none)
        << file;
  }
  // Without this, the searches below would also pass on empty text.
  EXPECT_NE(all.find("みさき"), all.npos) << "what is no secret can be found";
  for (std::string secret : std::initializer_list<std::string>{uuid, password, guess, wayBack, session->Token,
                                                               session->Key, session->IV})
    EXPECT_EQ(all.find(secret), all.npos);
}

TEST_F(ServerProcess, ObeysWhoKnowsTheKey) {
  auto address = Start();
  // The second program must exit by itself with 2, while the first keeps serving the rest of the
  // test.
  EXPECT_EQ(WEXITSTATUS(Wait(Spawn())), 2) << "one server a home";
  OrderServer(address,
              "fail IResourceVersionsService/GetResourceVersionInfoAsync 100 \"22時まで \\\"休み\\\"\" 1");
  Connection connection(address.Host, address.Port, ChannelCredentials::Tls(address.Certificate));
  auto refused = connection.Call(IResourceVersionsService::GetResourceVersionInfoAsync).Result();
  EXPECT_EQ(refused.Status, (RpcStatus{100, "22時まで \"休み\""}));
  // The ordered failure is used up by one call.
  EXPECT_TRUE(connection.Call(IResourceVersionsService::GetResourceVersionInfoAsync).Result().IsSuccess());
  EXPECT_THROW(OrderServer(address, "dance"), RpcError);

  auto thief = address;
  // Flips one bit, so the key keeps its length.
  thief.ControlKey.back() ^= 1;
  EXPECT_THROW(OrderServer(thief, "stop"), RpcError);
  OrderServer(address, "stop");
  // The order already ends the server, so this only reaps it, without a signal.
  EXPECT_EQ(Wait(std::exchange(process, 0)), 0);
  Start();
  EXPECT_EQ(End(SIGTERM), 0);
}

TEST_F(ServerProcess, TakesAnotherPortWhenItsLastOneIsTaken) {
  auto original = Start();
  // A copy of the home, beside the running original.
  RealServer copy;
  // The copied address names the port that the original still holds. It also carries the
  // original's process id, so Start does not take it for the copy's own.
  std::filesystem::copy_file(home / "server.address", copy.home / "server.address");
  auto address = copy.Start();
  EXPECT_NE(address.Port, original.Port);
  EXPECT_NE(address.ContentPort, original.ContentPort);
  EXPECT_NO_THROW(OrderServer(address, "stop"));
}

TEST_F(ServerProcess, SaysWhichFileIsDamagedAndMakesTheIdentityAnew) {
  auto before = Start();
  End(SIGTERM);
  auto identity = base::ReadFile(home / "server.identity");
  identity[identity.size() - 100] ^= 1;
  base::ReplaceFile(home / "server.identity", identity);
  EXPECT_NE(Start().Certificate, before.Certificate);
  End(SIGTERM);

  // Opening with in and out keeps the file's length and overwrites just its first 7 bytes. The
  // temporary stream closes at the end of the statement, before the server starts.
  std::ofstream(home / "server.db", std::ios::in | std::ios::out).write("damaged", 7);
  // The capture redirects the descriptor itself, which the child inherits, so its messages are
  // caught too.
  testing::internal::CaptureStderr();
  EXPECT_EQ(WEXITSTATUS(Wait(Spawn())), 1);
  EXPECT_NE(testing::internal::GetCapturedStderr().find((home / "server.db").string() + " is damaged"),
            std::string::npos);
}

TEST_F(ServerProcess, AHomeThatCantBeWrittenIsNotTakenForABusyOne) {
  // A directory in place of the lock file cannot be opened for writing. The exit code must then be
  // 1, not the 2 of a home already in use.
  std::filesystem::create_directories(home / "server.lock");
  EXPECT_EQ(WEXITSTATUS(Wait(Spawn())), 1);
}

}
