#pragma once

// The live connection of one peer to one hub. It reads a frame, has it answered, and reads the next only when
// the answer has gone out, so calls stay in order, and a client that doesn't read can't pile up answers. What
// goes out waits in a queue, since gRPC takes one message at a time. The call holds itself until gRPC has let
// go of it; rooms may keep their peers for longer.

#include <deque>
#include <mutex>
#include <optional>

#include "server/Transport/Call.h"

namespace server {

class HubCall final : public grpc::ServerGenericBidiReactor, public HubPeer {
public:
  // Refuses whoever has no session.
  static grpc::ServerGenericBidiReactor* Start(Shared& shared, const Hub& hub,
                                               grpc::GenericCallbackServerContext& context);

  void Send(std::string frame) override;
  void Disconnect() override;
  void DisconnectUser() override { shared_.answers.hubs.Disconnect(UserId()); }
  void CheckSession() override;
  void CheckAdmitted() const override;

private:
  HubCall(Shared& shared, const Hub& hub, grpc::GenericCallbackServerContext& context,
          const Gate::Admission& admission);

  void OnReadDone(bool ok) override;
  void OnWriteDone(bool ok) override;
  void OnDone() override;
  // Both run a step of this peer, here or on a worker thread; what it throws ends the connection.
  void Try(const std::function<void()>& step);
  void Work(std::function<void()> step);
  void Join();
  void Answer(std::string_view frame);
  struct Outgoing {
    grpc::ByteBuffer message;
    // The peer's next call is read after it.
    bool isAnswer = false;
    // By the steady clock; it isn't sent earlier.
    base::TimeSpan due;
  };
  // Both need `mutex_`. `method` has called for the message.
  void Write(Outgoing outgoing, const std::string& method);
  void WriteFirst();
  // Tells the hub, once.
  void Leave();
  void End(const Vorn::RpcStatus& status);

  Shared& shared_;
  const Hub& hub_;
  const std::string method_, token_, client_;
  const Vorn::KeyPair keys_;
  // Lives until OnDone.
  const grpc::ServerContextBase& call_;
  grpc::ByteBuffer incoming_;

  // Held while the hub is at work for this peer, so that the end of a session comes between two calls.
  std::mutex turn_;
  bool hasLeft_ = false;

  mutable std::mutex mutex_;
  // Why the session is over.
  std::optional<Vorn::RpcStatus> dismissal_;
  // The same, but null once the connection has ended.
  grpc::GenericCallbackServerContext* context_;
  Vorn::RpcStatus end_;
  // The first one is being written.
  std::deque<Outgoing> queue_;
  size_t queuedBytes_ = 0;
  std::shared_ptr<HubPeer> self_;
};

}
