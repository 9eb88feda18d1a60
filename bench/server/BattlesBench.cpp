#include <algorithm>
#include <thread>

#include <benchmark/benchmark.h>

#include "base/Task.h"
#include "core/Shared/Services/UserService.h"
#include "tests/server/Battlefield.h"
#include "tests/server/HubPlayer.h"

using namespace Vorn;
using namespace VORN;

namespace {

using Hub = IMultiBattleHub;

// Fifty-one players in battle rooms of three, each sending fifteen commands a second: how long a command
// takes from its sender to each member, and whether one is lost. The referees play along. With an argument of
// 1, one more client keeps a hundred calls that write to the database under way all the time.
void BattleRelays(benchmark::State& state) {
  constexpr int players = 51, rounds = 45;
  BattleServer local;
  local.Listen();
  std::mutex mutex;
  std::vector<int64_t> delays;
  std::vector<std::unique_ptr<HubPlayer<Hub>>> hubs;
  Text roomId;
  for (int i = 0; i < players; ++i) {
    auto name = std::to_string(i);
    hubs.push_back(std::make_unique<HubPlayer<Hub>>(local.Login(name)));
    auto& player = *hubs.back();
    auto id = *local.players.FindByName(name);
    // A circle has room for thirty.
    if (i % 3 == 0) local.circles.Found("circle " + name, CircleType::Normal, 0);
    int64_t circleId = i / 3 + 1;
    local.circles.Join(circleId, id, MemberHierarchy::Member);
    auto deckId = local.possessions.Get(id).Decks[0]->Id;
    player.receiver->On(IMultiBattleHubReceiver::ReceiveBattleCommand,
                        [&](const Ref<BattleCommandBase>& command) {
                          // The sender's clock travels where the command has a place for a number.
                          auto* summon = command.As<CommandSummonUnit>();
                          auto sentAt = int64_t(uint32_t(summon->PosX)) << 32 | uint32_t(summon->PosY);
                          std::lock_guard lock(mutex);
                          delays.push_back(base::Clock::Steady().ticks - sentAt);
                        });
    player.Connect();
    if (i % 3 == 0) {
      auto battle = player.Ask(Hub::GetBattleListAsync, circleId)->List[0];
      roomId = player.Ask(Hub::CreateRoomAndJoinAsync, circleId, battle, deckId)->RoomId;
    } else {
      player.Ask(Hub::JoinRoomAsync, roomId, deckId);
    }
    player.Ask(Hub::RoomReadyAsync);
  }
  for (size_t i = 0; i < hubs.size(); i += 3) hubs[i]->Ask(Hub::SendMissionAsync);
  for (auto& player : hubs) player->Ask(Hub::ToBattleAsync);
  for (auto& player : hubs) player->Ask(Hub::BattleReadyAsync);

  auto flooder = local.Login("flooder");
  std::jthread flood([&](std::stop_token stop) {
    while (state.range(0) && !stop.stop_requested()) {
      std::vector<base::Task<ServiceResult<Ref<UserInfo>>>> calls;
      for (int i = 0; i < 100; ++i)
        calls.push_back(flooder->Call(IUserService::UpdateProfileIntroductionAsync, std::to_string(i)));
      for (auto& call : calls) call.Wait();
    }
  });
  for (auto _ : state) {
    for (int round = 0; round < rounds; ++round) {
      for (auto& player : hubs) {
        auto now = base::Clock::Steady().ticks;
        CommandSummonUnit command(1, int32_t(now >> 32), int32_t(now), 0);
        player->hub->Call(Hub::SendCommandAsync, Ref<BattleCommandBase>(command));
        // Not by the pool's timer, which waits behind the flood: the senders would slow down with it.
        std::this_thread::sleep_for(std::chrono::duration<double>(1.0 / 15 / players));
      }
    }
  }
  // Answers come behind all relays.
  for (auto& player : hubs) player->Ask(Hub::HarmonizeAsync);
  for (auto& player : hubs) player->Disconnect();
  std::ranges::sort(delays);
  state.counters["lost"] = double(state.iterations() * players * rounds * 3) - double(delays.size());
  state.counters["p50_ms"] = double(delays[delays.size() / 2]) / base::TicksPerMillisecond;
  state.counters["p99_ms"] = double(delays[delays.size() * 99 / 100]) / base::TicksPerMillisecond;
}
BENCHMARK(BattleRelays)->Arg(0)->Arg(1)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}
