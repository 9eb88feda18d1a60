#pragma once

// One player's line to the game server: the channel, the keys, the token of the session. Any method of any
// service contract can be called over it:
//
//   connection.Call(ICardService::SaveDeckName, deckId, name)   // a Task<ServiceResult<int64_t>>
//
// The call starts at once. Its task always ends with a result, never with an exception; the game starts calls
// on the main thread and looks at the task once a frame. A call with a deadline or the like of its own is
// made by a ServiceClient. Hubs are connected over the same line, see HubClient.h.

#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "base/Task.h"
#include "core/Shared/Service.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Wire/CallResults.h"
#include "core/Wire/Channel.h"
#include "core/Wire/MessageCipher.h"
#include "core/Wire/ServiceReply.h"

namespace Vorn {

class Connection {
public:
  // Connects with the first call.
  Connection(const std::string& host, int32_t port, const ChannelCredentials& credentials)
      : open_([=] { return std::make_shared<Channel>(host, port, credentials); }), channel_(open_()) {}

  template <class Contract, class Signature, class... Arguments>
  auto Call(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return Call(CallOptions(), method, arguments...);
  }
  template <class Contract, class Signature, class... Arguments>
  auto Call(CallOptions options, const VORN::Method<Contract, Signature>& method,
            const Arguments&... arguments) {
    using Reply = typename VORN::Method<Contract, Signature>::Reply;
    base::Promise<ServiceResult<Reply>> promise;
    auto done = [promise](PackedResult packed) {
      try {
        promise.Set(UnpackReply<Reply>(std::move(packed)));
      } catch (...) {
        promise.Fail(std::current_exception());
      }
    };
    CallBytes(std::move(options), method.Path(), method.effect, method.Request(arguments...), done);
    return promise.GetTask();
  }

  // Calls that start from now on belong to this session; those under way keep their token and keys.
  void SetSession(const VORN::SessionData& session);
  const VORN::Bytes& AccessToken() const { return accessToken_; }
  bool IsAuthed() const { return !accessToken_.IsNull(); }

  // Cancels every call and hub connection; the task ends with the last of them.
  base::Task<> ShutdownAsync() { return GetChannel()->ShutdownAsync(); }
  ChannelState State() const { return GetChannel()->State(); }
  void ConnectSoon() const { GetChannel()->ConnectSoon(); }
  // A device that changes its network leaves a connection behind that is dead without being closed. This
  // takes another one in its place, for the same session; all calls and hubs of the dead one end.
  void Renew();

  std::shared_ptr<Channel> GetChannel() const {
    std::lock_guard lock(mutex_);
    return channel_;
  }
  const MessageCipherInterceptor& CipherInterceptor() const { return cipher_; }

private:
  // The layer below the contracts: a packed request, a packed answer. `done` runs on a thread of gRPC.
  void CallBytes(CallOptions options, const std::string& path, VORN::Effect effect, std::string_view request,
                 std::function<void(PackedResult)> done);

  const std::function<std::shared_ptr<Channel>()> open_;
  mutable std::mutex mutex_;
  std::shared_ptr<Channel> channel_;
  MessageCipherInterceptor cipher_;
  VORN::Bytes accessToken_;
};

}
