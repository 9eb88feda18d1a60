// Whatever a server sends over any hub, the client drops it, hands it on or ends a call with it, and the
// connection stays. The first byte chooses the hub and the call that waits, the rest is the frame.

#include <cstdlib>

#include "base/Log.h"
#include "core/Wire/HubClient.h"
#include "tests/core/Shared/Contracts.h"
#include "tests/core/Shared/Samples.h"
#include "tests/core/Wire/FakeCall.h"
#include "tests/core/Wire/Seeds.h"

using namespace Vorn;
using namespace VORN;

namespace {

// What a frame did to the client, as Receive saw it. None means that it was dropped or matched
// nothing.
enum class Effect { None, Answered, Failed, Pushed };

// Makes a new server, receiver and hub for each frame, so that no input depends on an earlier one
// and the waiting call has the number 1, which the seeds answer.
template <class Receiver, class Row> Effect Receive(const Row& method, std::string_view frame) {
  auto effect = Effect::None;
  auto receiver = std::make_shared<HubReceiver>();
  Receiver::ForEachMethod(
      [&](auto& push) { receiver->On(push, [&](auto&&...) { effect = Effect::Pushed; }); });
  auto server = std::make_shared<FakeCall>();
  auto hub = HubClient<typename Row::Contract>::ConnectOver(server, server->keys, receiver, nullptr).Result();
  auto call = std::apply([&](auto... none) { return hub->Call(method, none...); }, typename Row::Arguments{});

  server->Send(frame);
  // The call's end counts for more than a push, as it overwrites the effect.
  if (call.IsDone()) effect = call.Error() ? Effect::Failed : Effect::Answered;
  if (hub->IsDisposed()) std::abort();
  hub->DisposeAsync();
  // Disposal must end a call that the frame left waiting.
  if (!call.IsDone() || !hub->WaitForDisconnect().IsDone()) std::abort();
  return effect;
}

struct Targets {
  std::vector<std::function<Effect(std::string_view frame)>> calls;
  std::vector<std::string> seeds;

  Targets() {
    constexpr int32_t FirstMessage = 1;
    Samples samples;
    ForEachHub([&]<class Receiver>(auto hub, Receiver) {
      hub.ForEachMethod([&]<class Row>(const Row& method) {
        // Holds the row by reference, so the row must live as long as the static Targets.
        calls.push_back([&method](std::string_view frame) { return Receive<Receiver>(method, frame); });
        auto result = Pack(samples.Make<typename Row::Reply>());
        AddSeed(HubFrame::Answer(FirstMessage, method.id, result), Effect::Answered);
      });
      // Stands after the loop over the methods, so it is tried once for a hub, on its last call.
      AddSeed(HubFrame::Refusal(FirstMessage, {5, "部屋がありません。"}, "詳しくは"), Effect::Failed);
      Receiver::ForEachMethod(
          [&](auto& push) { AddSeed(HubFrame::Push(push.id, samples.Request(push)), Effect::Pushed); });
    });
  }

  // For the call that was added last.
  void AddSeed(const std::string& frame, Effect expected) {
    // Runs each seed at once, so a frame without its expected effect stops the fuzzer before it
    // starts.
    if (calls.back()(frame) != expected) std::abort();
    // The index goes into one byte and comes back through data[0], which holds for up to 256
    // calls.
    seeds.push_back(char(calls.size() - 1) + frame);
  }

  static const Targets& Get() {
    static const Targets targets;
    return targets;
  }
};

}

std::vector<std::string> MakeSeeds() { return Targets::Get().seeds; }

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  base::Log::SetLevel(base::LogLevel(int(base::LogLevel::Error) + 1));
  auto& calls = Targets::Get().calls;
  if (size) calls[data[0] % calls.size()]({reinterpret_cast<const char*>(data) + 1, size - 1});
  return 0;
}
