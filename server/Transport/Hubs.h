#pragma once

// The server's end of a hub. Whoever is connected is a peer; calls of one peer are answered one after
// another, those of several side by side:
//
//   auto& chat = hubs.Add<IChatHub>();
//   chat.On(IChatHub::SendCircleTextMessageAsync, [&](HubPeer& peer, int64_t circleId, Text message) { … });
//   chat.left = [&](HubPeer& peer) { … };
//   peer.Push(IChatHubReceiver::OnReceiveCircleTextMessage, circleId, message);
//
// Pushes and answers reach a peer in the order in which they were given.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/Shared/Service.h"
#include "core/Wire/HubFrame.h"
#include "server/Transport/Services.h"
#include "server/Transport/Trouble.h"

namespace server {

class HubPeer : public std::enable_shared_from_this<HubPeer> {
public:
  explicit HubPeer(Caller caller) : caller(std::move(caller)) {}
  virtual ~HubPeer() = default;

  template <class Contract, class Signature, class... Arguments>
  void Push(const VORN::Method<Contract, Signature>& push, const Arguments&... arguments) {
    Send(Vorn::HubFrame::Push(push.id, push.Request(arguments...)));
  }
  // Does nothing once the peer has gone.
  virtual void Send(std::string frame) = 0;
  virtual void Disconnect() = 0;

  const Caller caller;
};

class Hub {
public:
  // Both run in order with the peer's calls; `left` comes also when `joined` has refused.
  std::function<void(HubPeer&)> joined, left;

  template <class Contract, class Signature, class Handler>
  void On(const VORN::Method<Contract, Signature>& method, Handler handler) {
    handlers_[method.id] = {method.Path(), [handler = std::move(handler)](HubPeer& peer, auto request) {
                              return VORN::Method<Contract, Signature>::Answer(request, handler, peer);
                            }};
  }

  // The answering frame to a caller's frame, empty when none is wanted. Throws PackError when it is no frame.
  std::string Answer(HubPeer& peer, std::string_view frame, Trouble& trouble) const;

private:
  struct Handler {
    std::string path;
    std::function<std::string(HubPeer&, std::string_view)> answer;
  };
  std::unordered_map<int32_t, Handler> handlers_;
};

class Hubs {
public:
  template <class Contract> Hub& Add() { return hubs_[std::string(Contract::Name)]; }
  const Hub* Find(const std::string& name) const {
    auto found = hubs_.find(name);
    return found == hubs_.end() ? nullptr : &found->second;
  }

private:
  std::unordered_map<std::string, Hub> hubs_;
};

}
