#pragma once

// The live connection of one peer to one hub. It reads a frame, lets a worker answer it, and only then reads
// the next, so calls stay in order and a client can't pile them up. What goes out waits in a queue, since
// gRPC takes one message at a time. The call holds itself until gRPC has let go of it; rooms may keep their
// peers for longer.

#include <deque>
#include <mutex>

#include "server/Transport/Call.h"

namespace server {

class HubCall final : public grpc::ServerGenericBidiReactor, public HubPeer {
public:
  // Refuses whoever has no session.
  static grpc::ServerGenericBidiReactor* Start(Shared& shared, const Hub& hub,
                                               grpc::GenericCallbackServerContext& context);

  void Send(std::string frame) override;
  void Disconnect() override;

private:
  HubCall(Shared& shared, const Hub& hub, grpc::GenericCallbackServerContext& context, Caller caller,
          Vorn::KeyPair keys);

  void OnReadDone(bool ok) override;
  void OnWriteDone(bool ok) override;
  void OnDone() override;
  // Runs a step of this peer on a worker thread; what it throws ends the connection.
  void Work(std::function<void()> step);
  void Answer(std::string_view message);
  void End(const Vorn::RpcStatus& status);

  Shared& shared_;
  const Hub& hub_;
  const Vorn::KeyPair keys_;
  grpc::ByteBuffer incoming_;

  std::mutex mutex_;
  // Null once the connection has ended.
  grpc::GenericCallbackServerContext* context_;
  Vorn::RpcStatus end_;
  // The first one is being written.
  std::deque<grpc::ByteBuffer> queue_;
  size_t queuedBytes_ = 0;
  std::shared_ptr<HubPeer> self_;
};

}
