#pragma once

#include "client/Api/Callbacks.h"
#include "client/Net/WebApi.h"

namespace Vorn {

// A facade's routine that only calls and answers. `done` takes the reply or nothing, and may be null.
template <class T, class Done>
engine::Routine<> PlainCall(base::Task<ServiceResult<T>> call, Done done, ErrorCallback fail) {
  auto result = co_await WebApi::CallService(std::move(call));
  if (!result.IsSuccess()) co_return fail();
  if (!done) co_return;
  if constexpr (std::is_invocable_v<Done>) {
    done();
  } else {
    done(result.Response);
  }
}

}
