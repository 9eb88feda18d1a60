/*
 * Runs a hub connection over one duplex call, with every message enciphered under one key pair.
 * Send files a call's Finish in a table under its message id; OnMessage takes it out when the
 * answer comes and hands pushes to the receiver. OnEnd closes the table and cancels what is left.
 * The mutex guards the table and the disposed flag, and is released before a Finish runs.
 */
#include "core/Wire/HubClient.h"

#include "base/Log.h"

namespace Vorn {

namespace {

constexpr const char* FrameErrorMessage =
    "An error occurred when consuming a received message, but the subscription is still alive.";
constexpr const char* StreamErrorMessage = "An error occurred while subscribing to messages.";

// What a frame is, by the count of its elements. Any other count is a push.
constexpr uint32_t AnswerSize = 3, RefusalSize = 4;

bool SpeaksAlike(const Headers& headers) {
  for (auto& [key, value] : headers) {
    if (key == HubFrame::VersionHeader) return value == HubFrame::Version;
  }
  // A server that names no version is taken to speak ours.
  return true;
}

RpcError ReadRefusal(VORN::Unpacker& frame) {
  RpcStatus status;
  status.Code = frame.Read<int32_t>();
  status.Detail = frame.Read<base::Text>();
  auto message = frame.Read<base::Text>();
  // A blank message adds nothing: Detail "Full" with message " " gives just "Full", with "Try
  // later" it gives both, on two lines.
  bool isBlank = message.find_first_not_of(" \t\r\n") == std::string::npos;
  return RpcError(status, isBlank ? status.Detail : status.Detail + "\n" + message);
}

}

base::Task<> HubConnection::Open(std::shared_ptr<DuplexCall> call) {
  // The events hold the connection, so it outlives whoever lets go of it while the call runs.
  auto self = shared_from_this();
  DuplexCall::Events events;
  events.opened = [self](const Headers& headers) {
    if (SpeaksAlike(headers)) return self->opened_.Set();
    self->opened_.Fail(std::make_exception_ptr(
        RpcError({RpcStatus::Internal, "The hub " + self->service_ + " speaks another version"})));
    self->DisposeAsync();
  };
  events.message = [self](std::string message) { self->OnMessage(message); };
  events.ended = [self](const RpcStatus& status) { self->OnEnd(status); };
  // Set before Start, since an event may lead to DisposeAsync, which uses call_.
  call_ = std::move(call);
  call_->Start(std::move(events));
  return opened_.GetTask();
}

bool HubConnection::IsDisposed() const {
  std::lock_guard lock(mutex_);
  return isDisposed_;
}

bool HubConnection::IsWaiting() const {
  std::lock_guard lock(mutex_);
  return !pending_.empty();
}

base::Task<> HubConnection::DisposeAsync() {
  {
    std::lock_guard lock(mutex_);
    // Set before Close, so that a write which the closing cuts off finds the flag and leaves its
    // call for OnEnd to cancel.
    isDisposed_ = true;
  }
  call_->Close();
  return disconnected_.GetTask();
}

void HubConnection::Send(int32_t methodId, std::string_view argument, Finish finish) {
  int32_t messageId = 0;
  {
    std::lock_guard lock(mutex_);
    if (!isDisposed_) {
      // Ids start at 1, which leaves 0 to mean that the connection was already disposed. The entry
      // is made before the write, so even the quickest answer finds it.
      messageId = ++lastMessageId_;
      pending_.emplace(messageId, finish);
    }
  }
  if (!messageId) return finish(std::make_exception_ptr(HubDisposed()), 0, {});
  auto written = [self = shared_from_this(), messageId](bool ok) {
    // What a disposal cut off is cancelled with all that still waits.
    if (ok || self->IsDisposed()) return;
    // Whoever takes the entry first ends the call; here Take gives null if an answer or OnEnd was
    // quicker.
    if (auto finish = self->Take(messageId)) finish(std::make_exception_ptr(HubDisposed()), 0, {});
  };
  call_->Write(MessageCipher::Encipher(pair_, HubFrame::Call(messageId, methodId, argument)), written);
}

void HubConnection::Post(int32_t methodId, std::string_view argument,
                         std::function<void(std::exception_ptr)> written) {
  call_->Write(MessageCipher::Encipher(pair_, HubFrame::Push(methodId, argument)),
               [written](bool ok) { written(ok ? nullptr : std::make_exception_ptr(HubDisposed())); });
}

HubConnection::Finish HubConnection::Take(int32_t messageId) {
  std::lock_guard lock(mutex_);
  auto found = pending_.extract(messageId);
  return found ? std::move(found.mapped()) : nullptr;
}

void HubConnection::OnMessage(const std::string& message) {
  Finish finish;
  try {
    auto text = MessageCipher::Decipher(pair_, message);
    VORN::Unpacker frame(text);
    uint32_t count = frame.ReadArray();
    // Three elements are message id, method id and result; four are message id, code, detail and
    // message. Two, as HubFrame::Push writes them, make a push, which has no message id.
    if (count == AnswerSize || count == RefusalSize) {
      finish = Take(frame.Read<int32_t>());
      // An id that isn't in the table, such as one already answered, is dropped.
      if (!finish) return;
      if (count == RefusalSize) throw ReadRefusal(frame);
      auto methodId = frame.Read<int32_t>();
      finish(nullptr, methodId, frame.Rest());
      return;
    }
    auto methodId = frame.Read<int32_t>();
    // The job may run after this method has returned, so it owns a copy of the argument and looks
    // for the receiver only when it runs.
    auto receive = [receiver = receiver_, methodId, argument = std::string(frame.Rest())] {
      try {
        if (auto listening = receiver.lock()) listening->Receive(methodId, argument);
      } catch (...) {
        base::Log::CurrentException(FrameErrorMessage);
      }
    };
    post_ ? post_(std::move(receive)) : receive();
  } catch (...) {
    // A call that has left the table has nobody else to end it.
    if (finish) return finish(std::current_exception(), 0, {});
    base::Log::CurrentException(FrameErrorMessage);
  }
}

void HubConnection::OnEnd(const RpcStatus& status) {
  decltype(pending_) pending;
  bool wasDisposed;
  {
    std::lock_guard lock(mutex_);
    // Flag and table change under one lock: a Send comes either before, and is cancelled below, or
    // after, and is refused.
    wasDisposed = std::exchange(isDisposed_, true);
    pending.swap(pending_);
  }
  // Still pending means that the call ended before the server took it. After a version mismatch
  // the task has already failed and is left alone.
  if (!opened_.GetTask().IsDone()) {
    opened_.Fail(std::make_exception_ptr(
        RpcError(status, "The hub " + service_ + " cannot be reached: " + status.Detail)));
  } else if (!wasDisposed && status.Code != 0 && status.Code != RpcStatus::Cancelled) {
    base::Log::Warn(std::string(StreamErrorMessage) + " " + status.Detail);
  }
  for (auto& [messageId, finish] : pending) finish(std::make_exception_ptr(base::Cancelled()), 0, {});
  disconnected_.Set();
}

}
