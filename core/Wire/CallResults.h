#pragma once

// What became of a call. A refusal by the server has a Status; a call that failed without one, since it was
// cancelled or its answer made no sense, has a Message instead, for code to compare. Never both.

#include <exception>
#include <optional>

#include "base/Task.h"
#include "base/Text.h"
#include "core/Wire/Channel.h"

namespace Vorn {

inline constexpr const char* CancelledCallMessage = "通信Cancel時のメッセージ";
inline constexpr const char* FailedCallMessage = "通信失敗時のメッセージ";

// The outcome of a call to a service, whatever it answers.
struct ServiceOutcome {
  // The headers of the answer.
  Headers Metadata;
  std::optional<RpcStatus> Status;
  base::Text Message;
  // The player has been told, or need not be.
  bool IsProcessed = false;

  bool IsSuccess() const { return Status && Status->Code == 0; }
  // The server has answered that it won't do it. After any other failure it may have carried the call out.
  bool IsRefused() const;
  // Turns the call into one that failed without a status.
  void Fail(const char* message) {
    Status.reset();
    Message = message;
  }
};

template <class T> struct ServiceResult : ServiceOutcome {
  T Response{};
};

// The outcome of a call over a hub.
struct HubOutcome {
  base::Text Message;
  std::optional<RpcStatus> Status;
  bool IsSuccess = false;
  bool IsProcessed = false;

  // Sorts what a hub call threw.
  void Fail(std::exception_ptr error);
};

template <class T> struct HubResult : HubOutcome {
  T Response{};

  HubResult() = default;
  // Of a call that has ended.
  explicit HubResult(const base::Task<T>& call) {
    if (auto error = call.Error()) {
      Fail(error);
    } else {
      Response = call.Result();
      IsSuccess = true;
    }
  }
};

}
