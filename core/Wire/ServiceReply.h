#pragma once

// From the end of a call on the channel to its result, in two steps: the body is deciphered, then unpacked.
// Neither throws. A reply that fails at either turns a call that the server called a success into one that
// failed without a status, and nothing of it is handed on.

#include <exception>
#include <string>
#include <utility>

#include "core/Shared/Pack.h"
#include "core/Wire/CallResults.h"
#include "core/Wire/MessageCipher.h"
#include "core/Wire/ReplyRules.h"

namespace Vorn {

// The response is in the clear, but still packed.
using PackedResult = ServiceResult<std::string>;

// `keys` are those that the call began with.
PackedResult DecipherReply(const KeyPair& keys, Channel::Reply reply);

template <class Reply> ServiceResult<Reply> UnpackReply(PackedResult packed) {
  auto body = std::move(packed.Response);
  ServiceResult<Reply> result{std::move(packed)};
  if (!result.IsSuccess()) return result;
  try {
    auto reply = VORN::Unpack<Reply>(body);
    if (IsUsable(reply)) {
      result.Response = std::move(reply);
    } else {
      result.Fail(FailedCallMessage);
    }
  } catch (const std::exception&) {
    result.Fail(FailedCallMessage);
  }
  return result;
}

}
