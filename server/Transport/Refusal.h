#pragma once

#include "core/Wire/ApiUtils.h"
#include "core/Wire/Channel.h"

namespace server {

// What a handler throws to refuse a call: the player reads the text. A handler that throws anything else has
// failed; that is logged, and the player gets the fixed text of ErrorCodeUnKnown.
struct Refusal : Vorn::RpcError {
  Refusal(int32_t code, std::string text) : RpcError({code, std::move(text)}) {}
};

// gRPC's codes, where they say what happened.
enum RefusalCode : int32_t {
  InvalidArgument = 3,
  NotFound = 5,
  AlreadyExists = 6,
  PermissionDenied = 7,
  ResourceExhausted = 8,
  FailedPrecondition = 9,
  Aborted = 10,
  Unauthenticated = 16,
};

[[noreturn]] void RefuseUnknownMethod();
[[noreturn]] void RefuseTooMany();
// For a request that is none.
Vorn::RpcStatus Unreadable();

// The status for whatever a handler has thrown, and is being handled now. `method` is named in the log.
Vorn::RpcStatus SortFailure(const std::string& method);

}
