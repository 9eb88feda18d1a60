#include "server/Transport/HubCall.h"

#include <algorithm>

#include "base/Clock.h"
#include "base/Task.h"
#include "core/Shared/Pack.h"
#include "core/Wire/Buffers.h"

namespace server {

namespace {

// Somebody who has this much waiting doesn't read any more.
constexpr size_t MaxQueuedBytes = 16 << 20;

class RefusedCall final : public grpc::ServerGenericBidiReactor {
public:
  RefusedCall(Shared& shared, const grpc::GenericCallbackServerContext& context,
              const Vorn::RpcStatus& status)
      : shared_(shared), context_(context), client_(context.peer()) {
    shared_.running.Enter();
    Finish(ToGrpc(status));
  }
  void OnDone() override {
    auto& running = shared_.running;
    shared_.resets.Count(context_, client_);
    delete this;
    running.Leave();
  }

private:
  Shared& shared_;
  const grpc::GenericCallbackServerContext& context_;
  const std::string client_;
};

}

grpc::ServerGenericBidiReactor* HubCall::Start(Shared& shared, const Hub& hub,
                                               grpc::GenericCallbackServerContext& context) {
  try {
    auto admission = shared.answers.gate.Admit(context.method(), FindHeader(context, TokenHeader));
    shared.answers.failures.Refuse(context.method());
    std::shared_ptr<HubCall> call(new HubCall(shared, hub, context, admission));
    call->self_ = call;
    context.AddInitialMetadata(Vorn::HubFrame::VersionHeader, Vorn::HubFrame::Version);
    call->Work([call = call.get()] { call->Join(); });
    return call.get();
  } catch (...) {
    return new RefusedCall(shared, context, SortFailure(context.method()));
  }
}

HubCall::HubCall(Shared& shared, const Hub& hub, grpc::GenericCallbackServerContext& context,
                 const Gate::Admission& admission)
    : HubPeer({admission.userId, {}}, hub.name), shared_(shared), hub_(hub), method_(context.method()),
      token_(FindHeader(context, TokenHeader)), client_(context.peer()), keys_(admission.keys),
      call_(context), context_(&context) {
  shared_.running.Enter();
}

void HubCall::Try(const std::function<void()>& step) {
  try {
    step();
  } catch (...) {
    base::Pool::Post([this, status = SortFailure(method_)] { End(status); });
  }
}

void HubCall::Work(std::function<void()> step) {
  base::Pool::Post([this, step = std::move(step)] { Try(step); });
}

void HubCall::Join() {
  OrderedFailures::Sleep(shared_.answers.failures.TakeDelay(method_));
  StartSendInitialMetadata();
  {
    std::lock_guard turn(turn_);
    shared_.answers.hubs.Enter(*this);
    if (hub_.joined) hub_.joined(*this);
  }
  // The session may have ended while the hubs didn't know this peer yet.
  CheckSession();
  StartRead(&incoming_);
}

void HubCall::OnReadDone(bool ok) {
  if (!ok) return base::Pool::Post([this] { End({}); });
  Try([this] {
    auto frame = Vorn::MessageCipher::Decipher(keys_, Vorn::ToBytes(incoming_));
    auto delay = shared_.answers.failures.TakeDelay(hub_.MethodOf(frame));
    if (delay.ticks <= 0 && hub_.IsUrgent(frame)) return Answer(frame);
    Work([this, delay, frame = std::move(frame)] {
      OrderedFailures::Sleep(delay);
      Answer(frame);
    });
  });
}

void HubCall::Answer(std::string_view frame) {
  std::unique_lock turn(turn_);
  auto answer = hub_.Answer(*this, frame, shared_.answers.failures);
  turn.unlock();
  if (answer.empty()) return StartRead(&incoming_);
  auto message = Vorn::ToBuffer(Vorn::MessageCipher::Encipher(keys_, answer));
  std::lock_guard lock(mutex_);
  Write({std::move(message), true}, hub_.MethodOf(frame));
}

void HubCall::Send(std::string frame) {
  auto message = Vorn::ToBuffer(Vorn::MessageCipher::Encipher(keys_, frame));
  std::lock_guard lock(mutex_);
  if (!dismissal_) Write({std::move(message)}, method_);
}

void HubCall::Write(Outgoing outgoing, const std::string& method) {
  if (!context_) return;
  auto now = base::Clock::Steady();
  outgoing.due = now + shared_.answers.failures.TakeDelay(method + "/reply");
  if (!queue_.empty()) outgoing.due = std::max(outgoing.due, queue_.back().due);
  // On a slow line the peer's next call comes while the answer is still on its way.
  bool readsOn = outgoing.due > now && std::exchange(outgoing.isAnswer, false);
  queuedBytes_ += outgoing.message.Length();
  if (queuedBytes_ > MaxQueuedBytes) context_->TryCancel();
  queue_.push_back(std::move(outgoing));
  if (queue_.size() == 1) WriteFirst();
  if (readsOn) StartRead(&incoming_);
}

void HubCall::WriteFirst() {
  auto wait = queue_.front().due - base::Clock::Steady();
  if (wait.ticks <= 0) return StartWrite(&queue_.front().message);
  base::Pool::Post([this, self = self_, wait] {
    OrderedFailures::Sleep(wait);
    std::lock_guard lock(mutex_);
    context_ ? StartWrite(&queue_.front().message) : Finish(ToGrpc(end_));
  });
}

void HubCall::OnWriteDone(bool ok) {
  auto self = self_;
  std::lock_guard lock(mutex_);
  bool readsOn = queue_.front().isAnswer;
  queuedBytes_ -= queue_.front().message.Length();
  queue_.pop_front();
  if (!context_) return Finish(ToGrpc(end_));
  if (!ok) {
    // The connection is broken, and the read under way will tell, or the one that would follow an answer.
    readsOn |= std::ranges::any_of(queue_, &Outgoing::isAnswer);
    queue_.clear();
    queuedBytes_ = 0;
  }
  if (!queue_.empty()) WriteFirst();
  if (readsOn) StartRead(&incoming_);
}

void HubCall::Disconnect() {
  std::lock_guard lock(mutex_);
  if (context_) context_->TryCancel();
}

void HubCall::CheckSession() {
  try {
    shared_.answers.gate.Admit(method_, token_);
  } catch (const Refusal& refusal) {
    std::unique_lock lock(mutex_);
    dismissal_ = refusal.Status;
    lock.unlock();
    // A device that has lost its account finds out by failing to come back. One that has asked for the
    // deletion is on its way to the title, and no second dialog shall stop it.
    if (refusal.Status.Code == Unauthenticated) Disconnect();
    base::Pool::Post([this, self = shared_from_this()] { Leave(); });
  }
}

void HubCall::CheckAdmitted() const {
  std::lock_guard lock(mutex_);
  if (dismissal_) throw Refusal(dismissal_->Code, dismissal_->Detail);
}

void HubCall::Leave() {
  std::lock_guard turn(turn_);
  if (std::exchange(hasLeft_, true)) return;
  shared_.answers.hubs.Leave(*this);
  try {
    if (hub_.left) hub_.left(*this);
  } catch (...) {
    SortFailure(method_);
  }
}

void HubCall::End(const Vorn::RpcStatus& status) {
  Leave();
  // Once finished, gRPC may let go of the call before this function has let go of the lock.
  auto self = self_;
  std::lock_guard lock(mutex_);
  auto* context = std::exchange(context_, nullptr);
  end_ = status;
  if (queue_.empty()) return Finish(ToGrpc(status));
  // A write that is stuck must not hold up the end.
  context->TryCancel();
}

void HubCall::OnDone() {
  auto& running = shared_.running;
  shared_.resets.Count(call_, client_);
  auto self = std::move(self_);
  self.reset();
  running.Leave();
}

}
