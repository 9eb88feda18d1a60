#include <algorithm>
#include <array>

#include <benchmark/benchmark.h>
#include <grpcpp/create_channel.h>
#include <grpcpp/generic/async_generic_service.h>
#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/security/credentials.h>
#include <grpcpp/server_builder.h>

#include "base/Clock.h"
#include "core/Wire/Buffers.h"
#include "core/Wire/HubClient.h"
#include "tests/server/Fixture.h"

using namespace Vorn;
using namespace VORN;

namespace calls_bench {

CONTRACT(IBenchService, BenchServiceClient, (Echo, Plain, Bytes(Bytes data)))
HUB_CONTRACT(IBenchHub, (Relay, void(int64_t sentAt)))
HUB_CONTRACT(IBenchHubReceiver, (OnRelay, void(int64_t sentAt)))

// gRPC's generic stub and nothing else: no packing, no cipher.
struct BareStub {
  grpc::GenericStub stub;

  BareStub(int port, const server::Identity& identity)
      : stub(grpc::CreateChannel("127.0.0.1:" + std::to_string(port),
                                 grpc::SslCredentials({.pem_root_certs = identity.certificate}))) {}

  bool Call(const Headers& headers, std::string_view body) {
    grpc::ClientContext context;
    for (auto& [key, value] : headers) context.AddMetadata(key, value);
    auto request = ToBuffer(body);
    grpc::ByteBuffer reply;
    base::Promise<bool> done;
    stub.UnaryCall(&context, "/IBenchService/Echo", {}, &request, &reply,
                   [done](const grpc::Status& status) { done.Set(status.ok()); });
    return done.GetTask().Result();
  }
};

// gRPC alone at the other end too: it sends back what it gets, without session, cipher or worker.
struct BareServer : grpc::CallbackGenericService {
  struct Echo : grpc::ServerGenericBidiReactor {
    grpc::ByteBuffer buffer;
    Echo() { StartRead(&buffer); }
    void OnReadDone(bool) override { StartWriteAndFinish(&buffer, {}, grpc::Status::OK); }
    void OnDone() override { delete this; }
  };
  grpc::ServerGenericBidiReactor* CreateReactor(grpc::GenericCallbackServerContext*) override {
    return new Echo;
  }

  std::unique_ptr<grpc::Server> server;
  int port = 0;

  explicit BareServer(const server::Identity& identity) {
    grpc::SslServerCredentialsOptions security;
    security.pem_key_cert_pairs.push_back({identity.key, identity.certificate});
    grpc::ServerBuilder builder;
    builder.AddListeningPort("127.0.0.1:0", grpc::SslServerCredentials(security), &port);
    builder.RegisterCallbackGenericService(this);
    server = builder.BuildAndStart();
  }
};

// One way of doing a thing, and the times that it took.
struct Way {
  std::function<bool()> work;
  std::vector<double> microseconds;

  bool Measure() {
    auto start = std::chrono::steady_clock::now();
    bool isDone = work();
    microseconds.push_back(
        std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count());
    return isDone;
  }
  double Median() {
    auto middle = microseconds.begin() + std::ssize(microseconds) / 2;
    std::ranges::nth_element(microseconds, middle);
    return *middle;
  }
};

// A call of the game beside two others. They take turns, so that whatever else the machine does slows all
// alike, and the median of each counts.
//
//   client_ratio   to the bare stub that sends our server the same headers and bytes, enciphered beforehand
//   ratio          to gRPC alone at both ends
//   cipher_ratio   what `ratio` would be if the cipher's four passes were all that is added. Each block waits
//                  for the one before, so no program enciphers faster.
void EncipheredCallToBare(benchmark::State& state) {
  LocalServer local;
  local.services.On(IBenchService::Echo, [](auto&, const Bytes& data) { return data; });
  local.Listen();
  auto connection = local.Login("みさき");
  BareServer bareServer(local.identity);
  BareStub toBareServer(bareServer.port, local.identity), toOurServer(local.listener->Port(), local.identity);
  Bytes data(std::string(size_t(state.range(0)), 'x'));
  auto keys = connection->CipherInterceptor().GetKeyAndIV(IBenchService::Echo.Path());
  auto headers = RequestHeaderFilter::ServiceHeaders(connection->AccessToken());
  auto body = MessageCipher::Encipher(keys, IBenchService::Echo.Request(data));
  auto thereAndBack = [&] {
    return MessageCipher::Decipher(keys, MessageCipher::Encipher(keys, data)) == data;
  };

  Way bare{[&] { return toBareServer.Call({}, data); }};
  Way stub{[&] { return toOurServer.Call(headers, body); }};
  Way ours{[&] { return connection->Call(IBenchService::Echo, data).Result().IsSuccess(); }};
  Way cipher{[&] { return thereAndBack() && thereAndBack(); }};
  std::array ways{&bare, &stub, &ours, &cipher};
  for (auto _ : state) {
    // In every order, since each finds warm what the one before it has used.
    std::ranges::next_permutation(ways);
    if (!std::ranges::all_of(ways, &Way::Measure)) return state.SkipWithError("A call has failed");
  }
  state.counters["bare_us"] = bare.Median();
  state.counters["enciphered_us"] = ours.Median();
  state.counters["client_ratio"] = ours.Median() / stub.Median();
  state.counters["ratio"] = ours.Median() / bare.Median();
  state.counters["cipher_ratio"] = 1 + cipher.Median() / bare.Median();
}
BENCHMARK(EncipheredCallToBare)->Arg(100)->Arg(20000)->UseRealTime();

// Fifty players in rooms of three, each sending fifteen commands a second as in a battle.
void Relays(benchmark::State& state) {
  constexpr int players = 51, rounds = 45;
  LocalServer local;
  std::mutex mutex;
  std::vector<std::vector<std::shared_ptr<server::HubPeer>>> rooms(players / 3);
  auto& hub = local.hubs.Add<IBenchHub>();
  hub.joined = [&](server::HubPeer& peer) {
    std::lock_guard lock(mutex);
    rooms[size_t(peer.caller.userId - 1) / 3].push_back(peer.shared_from_this());
  };
  hub.On(IBenchHub::Relay, [&](server::HubPeer& speaker, int64_t sentAt) {
    for (auto& peer : rooms[size_t(speaker.caller.userId - 1) / 3])
      peer->Push(IBenchHubReceiver::OnRelay, sentAt);
  });
  local.Listen();

  std::vector<int64_t> delays;
  auto receiver = std::make_shared<HubReceiver>();
  receiver->On(IBenchHubReceiver::OnRelay, [&](int64_t sentAt) {
    auto delay = base::Clock::Steady().ticks - sentAt;
    std::lock_guard lock(mutex);
    delays.push_back(delay);
  });
  std::vector<std::shared_ptr<Connection>> connections;
  std::vector<std::shared_ptr<HubClient<IBenchHub>>> hubs;
  for (int i = 0; i < players; ++i) {
    connections.push_back(local.Login(std::to_string(i)));
    hubs.push_back(HubClient<IBenchHub>::ConnectAsync(*connections.back(), receiver, nullptr).Result());
  }
  for (auto _ : state) {
    for (int round = 0; round < rounds; ++round) {
      for (auto& hub : hubs) {
        hub->Call(IBenchHub::Relay, base::Clock::Steady().ticks);
        base::Cancellation().Sleep(base::TimeSpan::FromMilliseconds(1000.0 / 15 / players));
      }
    }
  }
  for (auto& hub : hubs) hub->DisposeAsync().Wait();
  std::ranges::sort(delays);
  state.counters["lost"] = double(state.iterations() * players * rounds * 3) - double(delays.size());
  state.counters["p50_ms"] = double(delays[delays.size() / 2]) / base::TicksPerMillisecond;
  state.counters["p99_ms"] = double(delays[delays.size() * 99 / 100]) / base::TicksPerMillisecond;
}
BENCHMARK(Relays)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}
