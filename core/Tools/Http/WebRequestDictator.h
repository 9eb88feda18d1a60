#pragma once

#include <atomic>
#include <string>
#include <utility>

#include "core/Tools/Http/HttpClient.h"
#include "core/Tools/Http/WebRequest.h"

namespace ツール {

struct WebRequestDictator {
  // In seconds, for clients and requests made from now on.
  static inline std::atomic<int32_t> DefaultTimeout = 60;

  static void Rubynize() {}
  static HttpClient CreateHttpClient() {
    return CreateHttpClient(base::TimeSpan::FromSeconds(DefaultTimeout));
  }
  static HttpClient CreateHttpClient(base::TimeSpan timeout) { return HttpClient(timeout); }
  static WebRequest Create(std::string url, std::string method) {
    return {.Message = {.Method = std::move(method), .Url = std::move(url)}, .Timeout = DefaultTimeout};
  }
};

}
