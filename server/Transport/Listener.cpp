#include "server/Transport/Listener.h"

#include <chrono>
#include <stdexcept>

#include <grpcpp/resource_quota.h>
#include <grpcpp/server_builder.h>

#include "base/Clock.h"
#include "core/Wire/ServerClock.h"
#include "server/Transport/HubCall.h"
#include "server/Transport/ServiceCall.h"

namespace server {

static constexpr std::string_view HubEnding = "/Connect";
// Bytes of all connections together. Beyond it gRPC cancels whichever call comes next; Intake.h sees to it
// that unfinished requests don't reach it.
static constexpr std::size_t MostBuffered = 256 << 20;

struct Listener::Inner : grpc::CallbackGenericService {
  Inner(Answers answers, const int32_t& port) : shared{std::move(answers), {}, {}, Resets(port)} {}

  grpc::ServerGenericBidiReactor* CreateReactor(grpc::GenericCallbackServerContext* context) override {
    // "/IChatHub/Connect", or whatever somebody sends instead.
    std::string_view method = context->method();
    bool isHub = method.starts_with('/') && method.ends_with(HubEnding) && method.size() > HubEnding.size();
    auto* hub =
        isHub ? shared.answers.hubs.Find(std::string(method.substr(1, method.size() - 1 - HubEnding.size())))
              : nullptr;
    if (hub) return HubCall::Start(shared, *hub, *context);
    context->AddInitialMetadata(Vorn::ServerClock::HeaderName,
                                Vorn::ServerClock::HeaderText(base::Clock::UtcNow()));
    return new ServiceCall(shared, *context);
  }

  std::unique_ptr<grpc::Server> server;
  // Goes first, since its intake may still hold a call.
  Shared shared;
};

Listener::Listener(const Identity& identity, int32_t port, Answers answers) {
  grpc::SslServerCredentialsOptions security;
  security.pem_key_cert_pairs.push_back({identity.key, identity.certificate});
  for (int32_t wanted : {port, 0}) {
    // A service can be registered once, also when nothing comes of that server.
    inner_ = std::make_unique<Inner>(answers, port_);
    grpc::ServerBuilder builder;
    // Else another home's server could listen on the same port, and players would land on either.
    builder.AddChannelArgument("grpc.so_reuseport", 0);
    // One client can have this many calls under way; further ones wait in the client. Those that it has reset
    // don't count, see Resets.h.
    builder.AddChannelArgument("grpc.max_concurrent_streams", 100);
    // The largest honest request has a few kilobytes.
    builder.SetMaxReceiveMessageSize(1 << 20);
    // Each connection takes memory from its first moment. A slow device has as long as its attempt lasts.
    builder.AddChannelArgument("grpc.server_handshake_timeout_ms", 20000);
    builder.SetResourceQuota(grpc::ResourceQuota().Resize(MostBuffered));
    // Clients ask once a minute whether the server still lives, also while they call nothing.
    builder.AddChannelArgument("grpc.http2.min_ping_interval_without_data_ms", 10000);
    builder.AddChannelArgument("grpc.keepalive_permit_without_calls", 1);
    builder.AddListeningPort("127.0.0.1:" + std::to_string(wanted), grpc::SslServerCredentials(security),
                             &port_);
    builder.RegisterCallbackGenericService(inner_.get());
    inner_->server = builder.BuildAndStart();
    if (inner_->server) return;
  }
  throw std::runtime_error("The server finds no port to listen on");
}

Listener::~Listener() {
  // Answers under way still go out; hub connections don't end by themselves and are cut off then.
  inner_->server->Shutdown(std::chrono::system_clock::now() + std::chrono::milliseconds(100));
  inner_->shared.running.WaitForNone();
}

}
