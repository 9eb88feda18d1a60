#pragma once

// Calls the methods of one contract with settings of the caller's own:
//
//   CardServiceClient cards(WireApi::Current());
//   auto soon = base::Clock::OffsetNow() + base::TimeSpan::FromSeconds(5);
//   auto decks = cards.WithDeadline(soon).Call(ICardService::GetDeckList);
//
// Each With… returns another client over the same connection, with this one setting replaced, and leaves its
// own as it is. Calls that need no settings are made with WebApi::Ask or WireApi::Call.

#include <memory>
#include <utility>

#include "core/Wire/Connection.h"

namespace Vorn {

template <class Contract> class ServiceClient {
public:
  // Without a connection every call has failed already.
  explicit ServiceClient(std::shared_ptr<Connection> connection) : connection_(std::move(connection)) {}

  template <class Signature, class... Arguments>
  auto Call(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) const {
    if (connection_) return connection_->Call(options_, method, arguments...);
    ServiceResult<typename VORN::Method<Contract, Signature>::Reply> unsent;
    unsent.Fail(FailedCallMessage);
    base::Promise<decltype(unsent)> promise;
    promise.Set(std::move(unsent));
    return promise.GetTask();
  }

  ServiceClient Clone() const { return *this; }
  // Options that name no host leave it as it is.
  ServiceClient WithOptions(CallOptions options) const {
    if (options.Host.empty()) options.Host = options_.Host;
    auto client = Clone();
    client.options_ = std::move(options);
    return client;
  }
  ServiceClient WithHeaders(Headers headers) const { return With(&CallOptions::Headers, std::move(headers)); }
  ServiceClient WithDeadline(base::DateTimeOffset deadline) const {
    return With(&CallOptions::Deadline, std::optional(deadline));
  }
  ServiceClient WithCancellationToken(base::Cancellation token) const {
    return With(&CallOptions::CancellationToken, std::move(token));
  }
  ServiceClient WithHost(std::string host) const { return With(&CallOptions::Host, std::move(host)); }

private:
  template <class T> ServiceClient With(T CallOptions::* setting, T value) const {
    auto client = Clone();
    client.options_.*setting = std::move(value);
    return client;
  }

  std::shared_ptr<Connection> connection_;
  CallOptions options_;
};

}
