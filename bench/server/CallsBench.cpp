#include <algorithm>
#include <latch>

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

CONTRACT(IBenchService, (Echo, Bytes(Bytes data)))
CONTRACT(IBenchHub, (Relay, void(int64_t sentAt)))
CONTRACT(IBenchHubReceiver, (OnRelay, void(int64_t sentAt)))

// gRPC alone: the same channel options, TLS and bytes, a server that sends back what it gets, no cipher, no
// worker.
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
  std::unique_ptr<grpc::GenericStub> stub;

  explicit BareServer(const server::Identity& identity) {
    int port = 0;
    grpc::SslServerCredentialsOptions security;
    security.pem_key_cert_pairs.push_back({identity.key, identity.certificate});
    grpc::ServerBuilder builder;
    builder.AddListeningPort("127.0.0.1:0", grpc::SslServerCredentials(security), &port);
    builder.RegisterCallbackGenericService(this);
    server = builder.BuildAndStart();
    stub = std::make_unique<grpc::GenericStub>(grpc::CreateChannel(
        "127.0.0.1:" + std::to_string(port), grpc::SslCredentials({.pem_root_certs = identity.certificate})));
  }
  bool Call(std::string_view data) {
    grpc::ClientContext context;
    auto request = ToBuffer(data);
    grpc::ByteBuffer reply;
    base::Promise<bool> done;
    stub->UnaryCall(&context, "/IBenchService/Echo", {}, &request, &reply,
                    [&](const grpc::Status& status) { done.Set(status.ok()); });
    return done.GetTask().Result();
  }
};

// Takes turns, so that whatever else the machine does slows both alike; the median of each counts.
void EncipheredCallToBare(benchmark::State& state) {
  LocalServer local;
  local.services.On(IBenchService::Echo, [](auto&, const Bytes& data) { return data; });
  local.Listen();
  auto connection = local.Login("みさき");
  BareServer bare(local.identity);
  Bytes data(std::string(size_t(state.range(0)), 'x'));

  std::vector<double> times[2];
  auto measure = [&](int which, auto&& call) {
    auto start = std::chrono::steady_clock::now();
    if (!call()) state.SkipWithError("The call failed");
    times[which].push_back(
        std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count());
  };
  for (auto _ : state) {
    measure(0, [&] { return bare.Call(data); });
    measure(1, [&] { return connection->Call(IBenchService::Echo, data).Result().IsSuccess(); });
  }
  for (auto& list : times) std::ranges::nth_element(list, list.begin() + ptrdiff_t(list.size() / 2));
  double bareTime = times[0][times[0].size() / 2], time = times[1][times[1].size() / 2];
  state.counters["bare_us"] = bareTime;
  state.counters["enciphered_us"] = time;
  state.counters["ratio"] = time / bareTime;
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
