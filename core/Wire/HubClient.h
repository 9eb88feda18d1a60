#pragma once

// One live connection to one hub of the server:
//
//   auto receiver = std::make_shared<HubReceiver>();
//   receiver->On(IChatHubReceiver::OnJoinDMChat, [] { … });
//   auto connecting = HubClient<IChatHub>::ConnectAsync(connection, receiver, post);
//   …
//   connecting.Result()->Call(IChatHub::SendDirectTextMessageAsync, userId, "…");
//
// Answers end the task of their call, on a thread of gRPC. Pushes are handed to `post`, which runs them on
// the main thread in the order in which they came. A connection never comes back: once it has ended, every
// call that waited is cancelled, later ones fail, and whoever wants to go on connects anew.

#include <functional>
#include <memory>
#include <mutex>
#include <type_traits>
#include <unordered_map>

#include "core/Shared/Service.h"
#include "core/Wire/Connection.h"
#include "core/Wire/HubFrame.h"
#include "core/Wire/RequestHeaders.h"

namespace Vorn {

// Who handles the pushes. Owned by whoever listens: when it goes, pushes still on their way are dropped.
class HubReceiver {
public:
  template <class Contract, class Signature, class Handler>
  void On(const VORN::Method<Contract, Signature>& push, Handler handler) {
    handlers_[push.id] = [handler = std::move(handler)](std::string_view argument) {
      VORN::Unpacker unpacker(argument);
      VORN::Method<Contract, Signature>::Call(unpacker, handler);
    };
  }
  // Pushes that nobody handles are dropped.
  void Receive(int32_t methodId, std::string_view argument) const {
    if (auto found = handlers_.find(methodId); found != handlers_.end()) found->second(argument);
  }

private:
  std::unordered_map<int32_t, std::function<void(std::string_view)>> handlers_;
};

// Runs a job on the thread that the receiver lives on, jobs in their order.
using PostJob = std::function<void(std::function<void()>)>;

struct HubDisposed : std::runtime_error {
  HubDisposed() : std::runtime_error("The hub connection has ended") {}
};

class HubConnection : public std::enable_shared_from_this<HubConnection> {
public:
  // Ends the connection; the task is done once nothing of it is left.
  base::Task<> DisposeAsync();
  // Ends, never with a failure, when the connection has ended for whatever reason.
  base::Task<> WaitForDisconnect() const { return disconnected_.GetTask(); }
  bool IsDisposed() const;
  // A call hasn't been answered yet.
  bool IsWaiting() const;

protected:
  using Finish = std::function<void(std::exception_ptr, int32_t methodId, std::string_view result)>;

  HubConnection(std::string service, KeyPair pair, std::weak_ptr<HubReceiver> receiver, PostJob post)
      : service_(std::move(service)), pair_(std::move(pair)), receiver_(std::move(receiver)),
        post_(std::move(post)) {}

  // Ends as soon as the server has taken the connection, or with RpcError.
  base::Task<> Open(std::shared_ptr<DuplexCall> call);
  void Send(int32_t methodId, std::string_view argument, Finish finish);
  void Post(int32_t methodId, std::string_view argument, std::function<void(std::exception_ptr)> written);

private:
  void OnMessage(const std::string& message);
  void OnEnd(const RpcStatus& status);
  Finish Take(int32_t messageId);

  const std::string service_;
  const KeyPair pair_;
  const std::weak_ptr<HubReceiver> receiver_;
  const PostJob post_;
  std::shared_ptr<DuplexCall> call_;
  base::Promise<> opened_;
  base::Promise<> disconnected_;

  // Guards what follows: no call gets in once the disposal has looked.
  mutable std::mutex mutex_;
  bool isDisposed_ = false;
  int32_t lastMessageId_ = 0;
  std::unordered_map<int32_t, Finish> pending_;
};

template <class Contract> class HubClient : public HubConnection {
public:
  // Fails with CipherError before the login, with RpcError when the server can't be reached or refuses.
  static base::Task<std::shared_ptr<HubClient>>
  ConnectAsync(Connection& connection, std::weak_ptr<HubReceiver> receiver, PostJob post) {
    auto path = "/" + std::string(Contract::Name) + "/Connect";
    try {
      auto keys = connection.CipherInterceptor().GetKeyAndIV(path);
      // Keys that don't suit the cipher show here, not with every frame.
      MessageCipher::Encipher(keys, {});
      return ConnectOver(
          connection.GetChannel()->Open(path, RequestHeaderFilter::HubHeaders(connection.AccessToken())),
          keys, std::move(receiver), std::move(post));
    } catch (const CipherError&) {
      base::Promise<std::shared_ptr<HubClient>> promise;
      promise.Fail(std::current_exception());
      return promise.GetTask();
    }
  }
  // Over a call that has not been started yet.
  static base::Task<std::shared_ptr<HubClient>> ConnectOver(std::shared_ptr<DuplexCall> call, KeyPair keys,
                                                            std::weak_ptr<HubReceiver> receiver,
                                                            PostJob post) {
    base::Promise<std::shared_ptr<HubClient>> promise;
    std::shared_ptr<HubClient> hub(
        new HubClient(std::string(Contract::Name), std::move(keys), std::move(receiver), std::move(post)));
    auto opening = hub->Open(std::move(call));
    opening.Then(
        [promise, hub, opening] { opening.Error() ? promise.Fail(opening.Error()) : promise.Set(hub); });
    return promise.GetTask();
  }

  template <class Signature, class... Arguments>
  auto Call(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    using Reply = typename VORN::Method<Contract, Signature>::Reply;
    base::Promise<Reply> promise;
    Send(method.id, method.Request(arguments...),
         [promise, id = method.id](auto error, int32_t methodId, auto result) {
           try {
             if (error) std::rethrow_exception(error);
             if (methodId != id) throw VORN::PackError("The answer is to another method");
             promise.Set(VORN::Unpack<Reply>(result));
           } catch (...) {
             promise.Fail(std::current_exception());
           }
         });
    return promise.GetTask();
  }

  // Wants no answer: the task ends when the call has been written.
  template <class Signature, class... Arguments>
  base::Task<> FireAndForget(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    base::Promise<> promise;
    Post(method.id, method.Request(arguments...),
         [promise](std::exception_ptr error) { error ? promise.Fail(error) : promise.Set(); });
    return promise.GetTask();
  }

private:
  using HubConnection::HubConnection;
};

}
