#include "core/Wire/CallResults.h"

namespace Vorn {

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
