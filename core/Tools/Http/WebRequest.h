#pragma once

// One exchange with a time-out of its own, on the calling thread. Unlike a QueltoHttp it is never sent again,
// and the downloads don't count it.

#include <cstdint>
#include <memory>

#include "core/Tools/Http/HttpClient.h"

namespace ツール {

struct WebRequest {
  // Throws as HttpClient::Send does.
  std::unique_ptr<HttpResponse> Send(const base::Cancellation& cancellation = {}) const {
    return HttpClient(base::TimeSpan::FromSeconds(Timeout)).Send(Message, cancellation);
  }

  HttpMessage Message;
  // In seconds.
  int32_t Timeout = 0;
};

}
