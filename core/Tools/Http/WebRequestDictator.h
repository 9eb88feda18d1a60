#pragma once

#include <atomic>

#include "core/Tools/Http/HttpClient.h"

namespace ツール {

struct WebRequestDictator {
  // In seconds, for clients made from now on.
  static inline std::atomic<int32_t> DefaultTimeout = 60;

  static void Rubynize() {}
  static HttpClient CreateHttpClient() {
    return CreateHttpClient(base::TimeSpan::FromSeconds(DefaultTimeout));
  }
  static HttpClient CreateHttpClient(base::TimeSpan timeout) { return HttpClient(timeout); }
};

}
