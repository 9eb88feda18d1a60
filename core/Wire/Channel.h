#pragma once

// The one connection to a game server: gRPC over TLS, carrying blocks of bytes. What the bytes mean, and that
// they are enciphered, is settled above. A channel connects with its first call and again after a loss. gRPC
// waits longer after each failed attempt, up to two minutes, and fails calls at once meanwhile; here every
// call makes an attempt of its own. Nothing here waits: whoever calls gets an answer later, on a thread of
// gRPC, which must not be held up.

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Enum.h"
#include "base/Task.h"
#include "base/Time.h"

namespace Vorn {

// How a call ended. 0 is success; besides gRPC's own codes the game server has some of its own, see ApiUtils.
struct RpcStatus {
  // Those of gRPC's codes that the client tells apart. DeadlineExceeded: no answer has come in time.
  // Unavailable: the server can't be reached.
  static constexpr int32_t Cancelled = 1, DeadlineExceeded = 4, Internal = 13, Unavailable = 14;

  int32_t Code = 0;
  std::string Detail;

  friend bool operator==(const RpcStatus&, const RpcStatus&) = default;
};

struct RpcError : std::runtime_error {
  RpcStatus Status;

  explicit RpcError(RpcStatus status) : RpcError(status, status.Detail) {}
  RpcError(RpcStatus status, const std::string& message)
      : std::runtime_error(message), Status(std::move(status)) {}
};

// Keys ending in "-bin" carry bytes, all others printable ASCII.
using Headers = std::vector<std::pair<std::string, std::string>>;

// What a call may be given besides its method and its arguments.
struct CallOptions {
  ::Vorn::Headers Headers;
  // The call fails with DeadlineExceeded at this time by the Clock.
  std::optional<base::DateTimeOffset> Deadline;
  // Cancelling it cancels the call.
  base::Cancellation CancellationToken;
  // The name that the server is asked for, and has to prove, in place of the channel's host.
  std::string Host;
};

// Who may answer: the holder of a certificate that leads to one of these roots (PEM text), or anybody.
struct ChannelCredentials {
  bool IsTls = true;
  std::string Roots;

  static ChannelCredentials Plain() { return {false, {}}; }
  static ChannelCredentials Tls(std::string roots) { return {true, std::move(roots)}; }
};

ENUM(ChannelState, Idle, Connecting, Ready, TransientFailure, Shutdown)

// One open duplex call. Its messages come in order, one at a time.
class DuplexCall {
public:
  struct Events {
    // The server has taken the call; not raised when it refuses.
    std::function<void(const Headers&)> opened;
    std::function<void(std::string)> message;
    // Last of all, exactly once.
    std::function<void(const RpcStatus&)> ended;
  };

  virtual ~DuplexCall() = default;
  virtual void Start(Events events) = 0;
  // Messages go out in the order of these calls; `written` hears whether this one did.
  virtual void Write(std::string message, std::function<void(bool)> written) = 0;
  // Tells the server that no more comes, and ends the call.
  virtual void Close() = 0;
};

class Channel {
public:
  struct Reply {
    RpcStatus status;
    Headers headers;
    std::string body;
    // Ended from this side, by Shutdown or by the call's own cancellation.
    bool isCancelled = false;
  };

  Channel(const std::string& host, int32_t port, const ChannelCredentials& credentials);
  // Ends what is under way without waiting for it.
  ~Channel();

  // `method` is "/" interface "/" method. A call without a deadline of its own has so many seconds, by the
  // machine's time, and then fails with DeadlineExceeded too.
  void Call(const std::string& method, const CallOptions& options, std::string_view body,
            std::function<void(Reply)> done, int32_t seconds = 60);
  // The call lives until it has ended, whoever forgets it; it is not started yet.
  std::shared_ptr<DuplexCall> Open(const std::string& method, const Headers& headers);

  // Asking is also what makes an idle channel connect again.
  ChannelState State() const;
  // Ends the wait before the next attempt to connect. Calls do it by themselves; whoever only asks for the
  // state should do it now and then.
  void ConnectSoon() const;
  // Cancels every call; the task ends with the last of them. Later calls fail.
  base::Task<> ShutdownAsync();

  // How often something has come from the server.
  uint64_t Heard() const;
  // A call has waited in vain for as long as an answer may take, and nothing else was heard meanwhile. One
  // that has ended by its own deadline or cancellation tells nothing.
  bool IsSilent() const;
  // The connection is dead: its calls end as when the server can't be reached.
  void GiveUp();

private:
  struct Inner;
  std::shared_ptr<Inner> inner_;
};

}
