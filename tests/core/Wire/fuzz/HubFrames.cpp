#include "base/Log.h"
#include "core/Shared/Hubs/ChatHub.h"
#include "core/Wire/HubClient.h"
#include "tests/core/Wire/FakeCall.h"

using namespace Vorn;
using namespace VORN;

// Whatever a server sends over a hub, the client drops it or ends a call with it, and goes on.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  base::Log::SetLevel(base::LogLevel(int(base::LogLevel::Error) + 1));
  auto server = std::make_shared<FakeCall>();
  auto receiver = std::make_shared<HubReceiver>();
  receiver->On(IChatHubReceiver::OnReceiveGiftMessage, [](auto) {});
  receiver->On(IChatHubReceiver::OnJoinCircleChat, [](auto, auto) {});
  auto hub = HubClient<IChatHub>::ConnectOver(server, server->keys, receiver, nullptr).Result();
  auto call = hub->Call(IChatHub::GetCircleChatMessageLogAsync, 1, 10);
  server->Send({reinterpret_cast<const char*>(data), size});
  hub->DisposeAsync();
  if (!call.IsDone() || !hub->WaitForDisconnect().IsDone()) __builtin_trap();
  return 0;
}
