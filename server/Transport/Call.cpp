#include "server/Transport/Call.h"

#include "base/Log.h"

namespace server {

std::string FindHeader(const grpc::GenericCallbackServerContext& context, const char* key) {
  auto& headers = context.client_metadata();
  auto found = headers.find(key);
  return found == headers.end() ? std::string() : std::string(found->second.data(), found->second.size());
}

Vorn::RpcStatus SortFailure(const std::string& method) {
  constexpr const char* unreadable = "通信の内容を読み取れませんでした。";
  try {
    throw;
  } catch (const Refusal& refusal) {
    return refusal.Status;
  } catch (const Vorn::CipherError&) {
    return {InvalidArgument, unreadable};
  } catch (const VORN::PackError&) {
    return {InvalidArgument, unreadable};
  } catch (const VORN::AbsentRecord&) {
    // Mostly a record that the client left out; if not, the log tells.
    base::Log::CurrentException("answering " + method);
    return {InvalidArgument, unreadable};
  } catch (...) {
    base::Log::CurrentException("answering " + method);
    return {Vorn::ApiUtils::ErrorCodeUnKnown, {}};
  }
}

}
