#pragma once

// Each of the game's hubs has an owner that lasts as long as the program, while connections come and go. The
// owner connects, hears what the server pushes, and takes the connection back up when ReconnectHubManager
// asks it to. Everything here belongs to the main thread.

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "core/Wire/HubClient.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class HubOwner {
public:
  // Owners are never destroyed while routines run.
  using KeepsRoutines = void;

  virtual ~HubOwner() = default;

  // There is a hub to call. One that has only dropped counts, since it is being brought back; one that was
  // disposed, or that the server didn't let join, has to be connected anew.
  bool IsConnected() const { return hub_ && !isGivenUp_; }
  // For whoever joins after connecting.
  void OnJoinFailed() { isGivenUp_ = true; }

  // The server owes an answer, to a call or to the connection itself.
  bool IsWaiting() const { return connecting_ > 0 || (hub_ && hub_->IsWaiting()); }

  // A new connection in place of one that dropped; tells the player nothing.
  engine::Routine<bool> ReConnect();
  // Takes the player back to where the dropped connection was.
  virtual engine::Routine<bool> Rejoin() = 0;
  // Ends when the connection does; at once when there is none.
  base::Task<> WaitForDisconnect() const;
  // Ends the connection, but not the wish for one.
  base::Task<> Drop() const { return hub_ ? hub_->DisposeAsync() : WaitForDisconnect(); }
  // Ends the wish: the hub has to be connected anew. Returns it, still to be disposed, or null.
  std::shared_ptr<HubConnection> GiveUp();
  // Ends both.
  base::Task<> DisposeAsync();

  // For a call whose answer is the beginning of what the hub pushes from then on. An answer is noticed later
  // in the frame than a push, and what it leads to may take longer still. So pushes wait from now on, and
  // ReleasePushes has them heard in the order in which they came. What waited before is dropped.
  void HoldPushes() { held_->emplace(); }
  void ReleasePushes();

protected:
  using Hub = std::shared_ptr<HubConnection>;

  HubOwner() : receiver_(std::make_shared<HubReceiver>()) {}

  // Disposes the hub that there is and connects another. Failing that, the player reads why.
  engine::Routine<bool> Connect(base::Text title, std::function<void()> onClose);
  // `status` is null when the server said nothing.
  virtual base::Text FailureText(const RpcStatus* status) const;
  virtual base::Task<Hub> Open(Connection& connection) = 0;
  template <class T> static engine::Routine<bool> Succeeds(base::Task<T> call) {
    co_await engine::Until([call] { return call.IsDone(); });
    co_return !call.Error();
  }
  // Takes pushes to the main thread, in the order in which they came.
  PostJob Post() const;

  const std::shared_ptr<HubReceiver> receiver_;
  Hub hub_;

private:
  using HeldPushes = std::optional<std::vector<std::function<void()>>>;

  // Ends with what went wrong, or with nothing.
  engine::Routine<std::exception_ptr> Establish();

  const std::shared_ptr<HeldPushes> held_ = std::make_shared<HeldPushes>();
  bool isGivenUp_ = false;
  int connecting_ = 0;
};

template <class Contract> class HubOwnerOf : public HubOwner {
public:
  // Calls over the latest connection. Without one the call fails, as it does over one that has ended.
  template <class Signature, class... Arguments>
  auto Call(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) const {
    if (hub_) return Client()->Call(method, arguments...);
    base::Promise<typename VORN::Method<Contract, Signature>::Reply> unsent;
    unsent.Fail(std::make_exception_ptr(HubDisposed()));
    return unsent.GetTask();
  }

protected:
  // The latest connection, also after it has ended.
  std::shared_ptr<HubClient<Contract>> Client() const {
    return std::static_pointer_cast<HubClient<Contract>>(hub_);
  }

  base::Task<Hub> Open(Connection& connection) override {
    base::Promise<Hub> promise;
    auto opening = HubClient<Contract>::ConnectAsync(connection, receiver_, Post());
    opening.Then([promise, opening] {
      opening.Error() ? promise.Fail(opening.Error()) : promise.Set(Hub(opening.Result()));
    });
    return promise.GetTask();
  }
};

}
