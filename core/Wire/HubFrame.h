#pragma once

// What travels over a hub. Each frame is one array, and its length tells what it is. To the server:
//
//   [message id, method id, argument]   a call that wants an answer
//   [method id, argument]               one that doesn't
//
// and back:
//
//   [message id, method id, result]           the answer
//   [message id, status, detail, message]     the refusal
//   [method id, argument]                     a push: nobody asked

#include <cstdint>
#include <string>
#include <string_view>

#include "core/Wire/Channel.h"

namespace Vorn {

struct HubFrame {
  // `value` is packed already.
  static std::string Call(int32_t messageId, int32_t methodId, std::string_view value);
  static std::string Answer(int32_t messageId, int32_t methodId, std::string_view value) {
    return Call(messageId, methodId, value);
  }
  static std::string Push(int32_t methodId, std::string_view value);
  static std::string Refusal(int32_t messageId, const RpcStatus& status, std::string_view message = {});

  // By this header the two ends of a new connection find out whether they speak alike.
  static constexpr const char* VersionHeader = "x-hub-version";
  static constexpr const char* Version = "1";
};

}
