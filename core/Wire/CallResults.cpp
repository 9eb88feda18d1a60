#include "core/Wire/CallResults.h"

#include <algorithm>

namespace Vorn {

bool ServiceOutcome::IsRefused() const {
  // Cancelled, unknown, deadline exceeded, resource exhausted, internal and unavailable come from the line as
  // well as from the server.
  constexpr int32_t unclear[] = {1, 2, 4, 8, 13, 14};
  return Status && Status->Code != 0 && !std::ranges::count(unclear, Status->Code);
}

void HubOutcome::Fail(std::exception_ptr error) {
  IsSuccess = false;
  try {
    std::rethrow_exception(error);
  } catch (const RpcError& refusal) {
    Status = refusal.Status;
  } catch (const base::Cancelled&) {
    Message = CancelledCallMessage;
  } catch (...) {
    Message = FailedCallMessage;
  }
}

}
