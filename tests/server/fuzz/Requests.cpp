#include "base/Log.h"
#include "core/Shared/Hubs/ChatHub.h"
#include "server/Players/Players.h"
#include "server/Transport/Hubs.h"
#include "tests/server/Fixture.h"

using namespace VORN;

// Whatever a client sends, it gets a status, and the server stands. The first byte chooses where it goes.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  struct Peer : server::HubPeer {
    using HubPeer::HubPeer;
    void Send(std::string) override {}
    void Disconnect() override {}
  };
  static auto& local = *new LocalServer;
  static auto& hub = []() -> server::Hub& {
    base::Log::SetLevel(base::LogLevel(int(base::LogLevel::Error) + 1));
    local.accounts.Create(std::string(36, 'u'), "みさき", UserGender::Man);
    auto& hub = local.hubs.Add<IChatHub>();
    hub.On(IChatHub::GetDirectMessageListAsync, [](auto&, auto, auto) { return Ref<DirectMessageList>(); });
    return hub;
  }();
  static const std::string paths[] = {
      "/IRegistrationService/CreateAccountAsync",       "/IRegistrationService/ExecuteInheritedPassword",
      "/IAuthenticationService/CreateAccessTokenAsync", "/IUserService/UpdateProfileActiveTimeAsync",
      "/IUserService/UpdateProfileIntroductionAsync",   "/IUserService/GetUserByNameAsync"};
  if (size == 0) return 0;
  std::string_view body(reinterpret_cast<const char*>(data) + 1, size - 1);
  size_t target = data[0] % (std::size(paths) + 1);
  try {
    if (target == std::size(paths)) {
      Peer peer({1, {}});
      hub.Answer(peer, body, local.trouble);
    } else {
      local.services.Answer(paths[target], {1, {}}, body);
    }
  } catch (...) {
    server::SortFailure("fuzz");
  }
  return 0;
}
