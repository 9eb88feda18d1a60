/*
 * Carries calls over one gRPC channel: single calls with one answer, and duplex calls that stay
 * open for messages both ways. Each call enters Inner before it starts and leaves after its end
 * has been reported, so that closing can cancel what is running and ShutdownAsync can tell when
 * the last is gone. Inner also counts signs of life from the server, by which a silent connection
 * is recognised. Callbacks go through Guard, which keeps their exceptions away from gRPC.
 */
#include "core/Wire/Channel.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <unordered_set>

#include <grpcpp/channel.h>
#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/security/credentials.h>
#include <openssl/crypto.h>

#include "base/Clock.h"
#include "base/Log.h"
#include "core/Wire/Buffers.h"

namespace Vorn {

namespace {

// OpenSSL would tidy up when the process ends, under the hands of gRPC's threads. Only its first call can
// refuse that.
[[maybe_unused]] const int NoTidying = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

// A dead connection is noticed within a minute, also while nothing is being called. Whoever notices it sooner
// takes a new channel, which has to have a connection of its own, and not the dead one of the channel before.
constexpr std::pair<const char*, int> Options[] = {
    {"grpc.keepalive_time_ms", 60000},
    {"grpc.keepalive_timeout_ms", 5000},
    {"grpc.http2.min_time_between_pings_ms", 10000},
    {"grpc.http2.max_pings_without_data", 0},
    {"grpc.keepalive_permit_without_calls", 1},
    {"grpc.http2.min_ping_interval_without_data_ms", 60000},
    {"grpc.use_local_subchannel_pool", 1},
};

// Answers given on this side, for calls that were never sent or were cut off by GiveUp.
const RpcStatus ClosedStatus{RpcStatus::Unavailable, "The channel has been shut down"},
    GivenUpStatus{RpcStatus::Unavailable, "The connection was silent"},
    LateStatus{RpcStatus::DeadlineExceeded, "The deadline had passed before the call"};

RpcStatus ToStatus(const grpc::Status& status) {
  return {int32_t(status.error_code()), status.error_message()};
}

Headers ReceivedHeaders(const grpc::ClientContext& context) {
  Headers headers;
  // Keys and values are views into the context's memory, so they are copied for answers that
  // outlive it.
  for (auto& [key, value] : context.GetServerInitialMetadata()) {
    headers.emplace_back(std::string(key.begin(), key.end()), std::string(value.begin(), value.end()));
  }
  return headers;
}

// Must come before the call starts; gRPC takes no metadata for it later.
void AddHeaders(grpc::ClientContext& context, const Headers& headers) {
  for (auto& [key, value] : headers) context.AddMetadata(key, value);
}

// gRPC ends the process when a callback throws.
template <class Function, class... Args> void Guard(const Function& function, Args&&... args) {
  if (!function) return;
  try {
    function(std::forward<Args>(args)...);
  } catch (...) {
    base::Log::CurrentException("answering a call");
  }
}

}

// Shared by the channel and its calls, so it lives until the last of them lets go. The mutex
// covers running and isClosed together: no call can slip in after Close has cancelled the others.
struct Channel::Inner {
  std::shared_ptr<grpc::Channel> channel;
  std::unique_ptr<grpc::GenericStub> stub;

  std::mutex mutex;
  std::unordered_set<grpc::ClientContext*> running;
  bool isClosed = false, isGivenUp = false;
  base::Promise<> emptied;
  std::atomic<uint64_t> heard = 0;
  std::atomic<bool> isSilent = false;

  void Hear() {
    ++heard;
    isSilent = false;
  }
  // False once closed; such a call is not started and doesn't leave either.
  bool Enter(grpc::ClientContext* context) {
    std::lock_guard lock(mutex);
    if (!isClosed) running.insert(context);
    return !isClosed;
  }
  void Leave(grpc::ClientContext* context) {
    bool isLast;
    {
      std::lock_guard lock(mutex);
      running.erase(context);
      isLast = isClosed && running.empty();
    }
    // Set outside the lock, so that whatever this wakes finds the mutex free.
    if (isLast) emptied.Set();
  }
  bool IsClosed() {
    std::lock_guard lock(mutex);
    return isClosed;
  }
  void Close(bool isGivingUp = false) {
    bool isEmpty;
    {
      std::lock_guard lock(mutex);
      isClosed = true;
      // A later plain Close, such as the destructor's, doesn't take the mark away.
      isGivenUp |= isGivingUp;
      isEmpty = running.empty();
      // This only asks for the end; each call leaves by itself once its end is reported. The
      // contexts are still alive, since a call has to take this lock to leave.
      for (auto* context : running) context->TryCancel();
    }
    if (isEmpty) emptied.Set();
  }
};

namespace {

// Writes wait in a queue, since gRPC takes one at a time. The call holds itself until gRPC has let go of it.
template <class Owner>
class Duplex final : public DuplexCall,
                     public grpc::ClientBidiReactor<grpc::ByteBuffer, grpc::ByteBuffer>,
                     public std::enable_shared_from_this<Duplex<Owner>> {
public:
  Duplex(std::shared_ptr<Owner> owner, std::string method, const Headers& headers)
      : owner_(std::move(owner)), method_(std::move(method)) {
    AddHeaders(context_, headers);
  }

  void Start(Events events) override {
    self_ = this->shared_from_this();
    events_ = std::move(events);
    // On a closed channel the end is reported at once, on the caller's thread, and isEnded_ turns
    // later writes away.
    if (!owner_->Enter(&context_)) {
      isEnded_ = true;
      Guard(events_.ended, ClosedStatus);
      Release();
      return;
    }
    owner_->stub->PrepareBidiStreamingCall(&context_, method_, {}, this);
    // Writes come from outside of gRPC's callbacks; the hold keeps the call alive for them.
    AddHold();
    StartCall();
  }

  void Write(std::string message, std::function<void(bool)> written) override {
    {
      std::lock_guard lock(mutex_);
      // Once isEnded_ is set the hold is going, and nothing more may be started from outside.
      if (!isEnded_ && !isClosing_) {
        // gRPC uses the buffer until the write is done, so it stays at the front until then. A
        // deque doesn't move its elements when others are added behind them.
        queue_.emplace_back(ToBuffer(message), std::move(written));
        // A size of 1 means that no write was under way; otherwise OnWriteDone starts this one in
        // its turn.
        if (queue_.size() == 1) StartWrite(&queue_.front().first);
        return;
      }
    }
    // Called without the lock, since the callback may write again.
    Guard(written, false);
  }

  void Close() override {
    std::lock_guard lock(mutex_);
    if (isEnded_ || isClosing_) return;
    // With an empty queue the server is first told that no more will come, and OnWritesDoneDone
    // then cancels. Either way the end is reported by OnDone.
    isClosing_ = true;
    // A write that is stuck must not hold up the end.
    queue_.empty() ? StartWritesDone() : context_.TryCancel();
  }

private:
  using Queue = std::deque<std::pair<grpc::ByteBuffer, std::function<void(bool)>>>;

  void OnReadInitialMetadataDone(bool ok) override {
    if (!ok) return End();
    owner_->Hear();
    Guard(events_.opened, ReceivedHeaders(context_));
    // Reading starts after opened has returned, so no message comes before it.
    StartRead(&incoming_);
  }
  void OnReadDone(bool ok) override {
    if (!ok) return End();
    owner_->Hear();
    Guard(events_.message, ToBytes(incoming_));
    // All reads share one buffer. The next starts when the handler is through, so messages come
    // singly and in order.
    StartRead(&incoming_);
  }
  void OnWriteDone(bool ok) override {
    std::function<void(bool)> written;
    {
      std::lock_guard lock(mutex_);
      written = std::move(queue_.front().second);
      queue_.pop_front();
      // After a failed write no other is started; what still waits is answered with false in
      // OnDone.
      if (ok && !queue_.empty() && !isEnded_ && !isClosing_) StartWrite(&queue_.front().first);
    }
    Guard(written, ok);
  }
  void OnWritesDoneDone(bool) override { context_.TryCancel(); }
  // gRPC calls this last, when all operations have finished and the hold is gone. Leaving comes
  // after the ended event, so a shutdown waits for that handler too.
  void OnDone(const grpc::Status& status) override {
    Queue unwritten;
    {
      std::lock_guard lock(mutex_);
      unwritten.swap(queue_);
    }
    for (auto& [message, written] : unwritten) Guard(written, false);
    Guard(events_.ended, ToStatus(status));
    owner_->Leave(&context_);
    Release();
  }

  // Runs once: reading begins only after the headers have come, and stops at its first failure.
  // The flag is set before the hold goes, so that no write can start in between.
  void End() {
    {
      std::lock_guard lock(mutex_);
      isEnded_ = true;
    }
    RemoveHold();
  }
  // The events may hold whoever holds this call.
  void Release() {
    events_ = {};
    // This may destroy the object, so nothing may touch it afterwards.
    self_.reset();
  }

  const std::shared_ptr<Owner> owner_;
  const std::string method_;
  Events events_;
  grpc::ClientContext context_;
  grpc::ByteBuffer incoming_;
  std::mutex mutex_;
  Queue queue_;
  bool isClosing_ = false;
  bool isEnded_ = false;
  std::shared_ptr<Duplex> self_;
};

}

// The last call may outlive this object, but its thread belongs to gRPC, which deadlocks or worse when a
// channel is destroyed there. So a worker always does it.
Channel::Channel(const std::string& host, int32_t port, const ChannelCredentials& credentials)
    : inner_(new Inner, [](Inner* inner) { base::Pool::Post([inner] { delete inner; }); }) {
  grpc::ChannelArguments arguments;
  for (auto& [name, value] : Options) arguments.SetInt(name, value);
  auto security = credentials.IsTls ? grpc::SslCredentials({.pem_root_certs = credentials.Roots})
                                    : grpc::InsecureChannelCredentials();
  inner_->channel = grpc::CreateCustomChannel(host + ":" + std::to_string(port), security, arguments);
  inner_->stub = std::make_unique<grpc::GenericStub>(inner_->channel);
}

// Running calls are cancelled, not waited for; they keep Inner until they have ended.
Channel::~Channel() { inner_->Close(); }

void Channel::Call(const std::string& method, const CallOptions& options, std::string_view body,
                   std::function<void(Reply)> done, int32_t seconds) {
  // All that gRPC uses during the call, kept alive by the callback that holds it.
  struct Unary {
    std::shared_ptr<Inner> owner;
    grpc::ClientContext context;
    grpc::ByteBuffer request, reply;
    std::function<void(Reply)> done;
    CallOptions options;
    uint64_t cancelling, heardBefore;

    Reply TakeReply(const grpc::Status& status) {
      Reply answer{ToStatus(status), ReceivedHeaders(context), {}, false};
      auto& code = answer.status.Code;
      if (status.ok()) answer.body = ToBytes(reply);
      // The caller's own cancelling is looked at first, then a closed channel. After GiveUp the
      // call counts as failed with Unavailable, not as cancelled.
      if (code == RpcStatus::Cancelled && options.CancellationToken.IsCancelled()) {
        answer.isCancelled = true;
      } else if (code == RpcStatus::Cancelled && owner->IsClosed()) {
        answer.isCancelled = !owner->isGivenUp;
        if (owner->isGivenUp) answer.status = GivenUpStatus;
      } else if (code == RpcStatus::DeadlineExceeded) {
        // If heard was 7 at the start and is still 7, nothing came in all that time; 8 means that
        // another call got through. Calls with a Deadline of their own don't judge the connection.
        if (!options.Deadline) owner->isSilent = owner->heard == heardBefore;
      } else if (code != RpcStatus::Unavailable) {
        // Any other code that gets here, success or refusal, counts as a sign of life.
        owner->Hear();
      }
      return answer;
    }
  };
  auto left = base::TimeSpan::FromSeconds(seconds);
  if (options.Deadline) left = base::Clock::RealTime(*options.Deadline - base::Clock::OffsetNow());
  // Here and below, done runs before Call returns.
  if (left.ticks == 0) return Guard(done, Reply{LateStatus});
  auto call = std::make_shared<Unary>();
  if (!inner_->Enter(&call->context)) return Guard(done, Reply{ClosedStatus});
  ConnectSoon();
  call->owner = inner_;
  call->request = ToBuffer(body);
  call->done = std::move(done);
  call->heardBefore = inner_->heard;
  call->options = options;
  // Ten ticks are a microsecond: 5 seconds are 50,000,000 ticks, which gives 5,000,000.
  call->context.set_deadline(gpr_time_from_micros(left.ticks / 10, GPR_TIMESPAN));
  call->context.set_authority(options.Host);
  AddHeaders(call->context, options.Headers);
  // Registered before the start, because the end of the call reads cancelling to take the callback
  // off the token.
  call->cancelling = options.CancellationToken.OnCancel([call] { call->context.TryCancel(); });
  inner_->stub->UnaryCall(&call->context, method, {}, &call->request, &call->reply,
                          [call](const grpc::Status& status) {
                            call->options.CancellationToken.Forget(call->cancelling);
                            Guard(call->done, call->TakeReply(status));
                            // Left only after done has returned, so ShutdownAsync's task covers
                            // the handlers as well.
                            call->owner->Leave(&call->context);
                          });
}

// Nothing is sent until Start is called on the result.
std::shared_ptr<DuplexCall> Channel::Open(const std::string& method, const Headers& headers) {
  ConnectSoon();
  return std::make_shared<Duplex<Inner>>(inner_, method, headers);
}

ChannelState Channel::State() const {
  if (inner_->IsClosed()) return ChannelState::Shutdown;
  // Passing true also makes an idle channel connect. The state is carried over by its number.
  return ChannelState(inner_->channel->GetState(true));
}

void Channel::ConnectSoon() const {
  // After failed attempts gRPC waits longer and longer before the next one; this ends the wait.
  grpc::experimental::ChannelResetConnectionBackoff(inner_->channel.get());
}

uint64_t Channel::Heard() const { return inner_->heard; }
bool Channel::IsSilent() const { return inner_->isSilent; }
void Channel::GiveUp() { inner_->Close(true); }

base::Task<> Channel::ShutdownAsync() {
  // With no call running the task is complete at once, otherwise when the last has left.
  inner_->Close();
  return inner_->emptied.GetTask();
}

}
