#include "server/Transport/Refusal.h"

#include "base/Log.h"
#include "core/Shared/Pack.h"
#include "core/Wire/MessageCipher.h"

namespace server {

void RefuseUnknownMethod() { throw Refusal(Vorn::ApiUtils::ErrorCodeUnKnown, "There is no such method yet"); }

void RefuseTooMany() {
  throw Refusal(ResourceExhausted, "操作が多すぎます。しばらく待ってからもう一度お試しください。");
}

Vorn::RpcStatus Unreadable() { return {InvalidArgument, "通信の内容を読み取れませんでした。"}; }

Vorn::RpcStatus SortFailure(const std::string& method) {
  try {
    throw;
  } catch (const Refusal& refusal) {
    return refusal.Status;
  } catch (const Vorn::CipherError&) {
    return Unreadable();
  } catch (const VORN::PackError&) {
    return Unreadable();
  } catch (const VORN::AbsentRecord&) {
    // Mostly a record that the client left out; if not, the log tells.
    base::Log::CurrentException("answering " + method);
    return Unreadable();
  } catch (...) {
    base::Log::CurrentException("answering " + method);
    return {Vorn::ApiUtils::ErrorCodeUnKnown, {}};
  }
}

}
