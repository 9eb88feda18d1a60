#pragma once

// The server's end of a hub. Whoever is connected is a peer; calls of one peer are answered one after
// another, those of several side by side:
//
//   auto& chat = hubs.Add<IChatHub>();
//   chat.On(IChatHub::SendCircleTextMessageAsync, [&](HubPeer& peer, int64_t circleId, Text message) { … });
//   chat.left = [&](HubPeer& peer) { … };
//   peer.Push(IChatHubReceiver::OnReceiveCircleTextMessage, circleId, message);
//
// Pushes and answers reach a peer in the order in which they were given. A peer whose session ends has left,
// though its connection may stand: it hears nothing more, and its calls are refused.

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/Shared/Service.h"
#include "core/Wire/HubFrame.h"
#include "server/Transport/OrderedFailures.h"
#include "server/Transport/Services.h"

namespace server {

class HubPeer : public std::enable_shared_from_this<HubPeer> {
public:
  explicit HubPeer(Caller caller, std::string_view hub = "") : caller(std::move(caller)), hub_(hub) {}
  virtual ~HubPeer() = default;

  template <class Contract, class Signature, class... Arguments>
  void Push(const VORN::Method<Contract, Signature>& push, const Arguments&... arguments) {
    Send(Vorn::HubFrame::Push(push.id, push.Request(arguments...)));
  }
  // Does nothing once the peer has gone.
  virtual void Send(std::string frame) = 0;
  virtual void Disconnect() = 0;
  // The same for every hub connection of this peer's user, as when a device loses its network.
  virtual void DisconnectUser() { Disconnect(); }
  // Asks the gate anew whether the peer's session is open.
  virtual void CheckSession() {}
  // Throws the gate's refusal once it was not.
  virtual void CheckAdmitted() const {}

  int64_t UserId() const { return caller.userId; }
  template <class Contract> bool IsOn() const { return hub_ == Contract::Name; }

  const Caller caller;

private:
  const std::string_view hub_;
};

class Hub {
public:
  // Both run in order with the peer's calls; `left` comes also when `joined` has refused.
  std::function<void(HubPeer&)> joined, left;
  // Its contract's.
  std::string_view name;

  template <class Contract, class Signature, class Handler>
  void On(const VORN::Method<Contract, Signature>& method, Handler handler) {
    handlers_[method.id] = {method.Path(), [handler = std::move(handler)](HubPeer& peer, auto request) {
                              return VORN::Method<Contract, Signature>::Answer(request, handler, peer);
                            }};
  }
  // For calls whose every millisecond counts and that never ask the database. They are answered by the thread
  // that has read them, and so wait behind nobody else's calls.
  template <class Contract, class Signature, class Handler>
  void OnUrgent(const VORN::Method<Contract, Signature>& method, Handler handler) {
    On(method, std::move(handler));
    handlers_[method.id].isUrgent = true;
  }

  // Both throw PackError when it is no frame.
  const std::string& MethodOf(std::string_view frame) const;
  bool IsUrgent(std::string_view frame) const;
  // The answering frame to a caller's frame, empty when none is wanted. Throws PackError when it is no frame.
  std::string Answer(HubPeer& peer, std::string_view frame, OrderedFailures& failures) const;

private:
  struct Handler {
    std::string path;
    std::function<std::string(HubPeer&, std::string_view)> answer;
    bool isUrgent = false;
  };
  std::unordered_map<int32_t, Handler> handlers_;
};

class Hubs {
public:
  template <class Contract> Hub& Add() {
    auto& hub = hubs_[std::string(Contract::Name)];
    hub.name = Contract::Name;
    return hub;
  }
  const Hub* Find(const std::string& name) const {
    auto found = hubs_.find(name);
    return found == hubs_.end() ? nullptr : &found->second;
  }

  // Who is connected, to whichever hub.
  void Enter(HubPeer& peer);
  void Leave(HubPeer& peer);
  // That user's session has changed: the peers of the one before neither speak nor hear any more.
  void CheckSessions(int64_t userId);
  void Disconnect(int64_t userId);

private:
  std::vector<std::shared_ptr<HubPeer>> PeersOf(int64_t userId);

  std::unordered_map<std::string, Hub> hubs_;
  std::mutex mutex_;
  std::map<int64_t, std::vector<std::shared_ptr<HubPeer>>> peers_;
};

}
