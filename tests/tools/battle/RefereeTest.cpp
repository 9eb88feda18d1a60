// The server's referee beside a device on which bots play, sensible and wild ones.

#include <sstream>

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "base/Random.h"
#include "core/Battle/Lockstep/CommandRelay.h"
#include "core/Battle/Lockstep/StandIn.h"
#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Battles/Fight.h"
#include "tools/battle/Match.h"
#include "tools/battle/WildWorld.h"

namespace battle {
namespace {

// Runs a device's battle and the server's fight side by side on one thread and one clock. A bot's
// command reaches the device only after the fight has taken it, so both work from the same
// commands.
class Device : StandIn {
public:
  // What it would report; absent when the battle finds no end.
  VORN::Ref<VORN::UserSimulationData> Play(server::Fight& fight, BattleStart start, std::vector<Bot> bots) {
    // The fight's own data replaces that of the start, so both begin alike.
    start.data = *fight.Data();
    isMarking = false;
    if (!Begin(start)) return nullptr;
    fight.Start();
    CommandRelay::OnBattleStart(battle.get(), *fight.StartTime(), start.data);
    battle->Start();
    for (size_t frame = 0; !fight.IsOverdue(); ++frame) {
      // Two frames make a tick. The tests have stopped the clock, so time passes only here, for
      // device and fight together.
      base::Clock::Advance(base::TimeSpan::FromSeconds(BattleTimer::TickInterval / 2));
      battle->Harmonize(fight.Progress());
      battle->Update();
      if (Present() && battle->IsEnd()) return battle->Summary();
      // One bot acts in every fifth frame, by turns: with three bots, frames 0, 5 and 10 go to
      // bots 0, 1 and 2, and frame 15 to bot 0 again.
      if (frame % 5 == 0) Act(fight, bots[frame / 5 % bots.size()]);
    }
    return nullptr;
  }
  // Commands whose tick has gone by without them, as those do that fall into a halt.
  std::ptrdiff_t PassedOver() const {
    return std::ranges::count_if(battle->入力管理.処理待ち, [this](auto& input) {
      // With 100 ticks processed, a command for tick 100 has missed its turn, while one for 101
      // still waits for it.
      return BaseOf(input).Tick <= battle->ProcessedTickCount;
    });
  }

private:
  void Act(server::Fight& fight, Bot& bot) {
    auto input = bot.Play(*battle);
    auto command = input ? CommandRelay::ToCommand(*input, bot.MemberId(), false) : nullptr;
    if (command && fight.Take(command)) CommandRelay::ReceiveBattleCommand(battle.get(), command);
  }
};

TEST(Referee, SeesWhatTheDevicesSee) {
  WildWorld::Fill();
  base::Clock::SetSpeed(0);
  int wins = 0;
  constexpr int battles = 60;
  for (uint32_t seed = 0; seed < battles; ++seed) {
    // Goes round the operations from 1 to the last but one.
    int64_t operation = 1 + seed % (WildWorld::operations - 1);
    auto start = WildWorld::Start(operation, seed);
    // The room names only battle 1, so its row is filled anew to lead to this seed's operation.
    Vorn::Fill(Vorn::MasterDataCollection::battleMaster, {{.id = 1, .operationId = operation}});
    VORN::RoomInfo room{.RoomId = start.RoomId, .BattleInfo = VORN::BattleInfo{.BattleId = 1}};
    std::vector<Bot> bots;
    for (auto& [id, member] : start.RoomMembers) {
      room.RoomMembers.push_back(member);
      // At most one bot is a wild one: with seed 8 the third, and none if the party has no member
      // at that place.
      bots.emplace_back(id, seed, bots.size() == seed % 6);
    }
    base::Random::Seed(seed);
    server::Fight fight(room, start.data.CurrentBoosHp, false);
    Device device;
    auto summary = device.Play(fight, start, bots);
    ASSERT_TRUE(summary) << "seed " << seed;
    // Packed, the two outcomes are compared in all that is sent and not just in who won.
    EXPECT_EQ(VORN::Pack(fight.Outcome()), VORN::Pack(summary)) << "seed " << seed;
    wins += summary->IsWin;
    EXPECT_EQ(device.PassedOver(), 0) << "seed " << seed;
  }
  base::Clock::SetSpeed(1);
  // If all battles ended alike, the comparison would say little about the other ending.
  EXPECT_TRUE(wins > 0 && wins < battles) << wins;
}

TEST(Referee, WritesDownWhatADeviceHasSeenOtherwise) {
  WildWorld::Fill();
  base::Clock::SetSpeed(0);
  auto start = WildWorld::Start(2, 5);
  int64_t first = start.RoomMembers.begin()->first;
  // Raised before the members go into the room, so that the fight and the device both start from
  // it.
  start.RoomMembers[first]->UserCharacterCardInfo[0]->ActiveSkillLevel = 3;
  Vorn::Fill(Vorn::MasterDataCollection::battleMaster, {{.id = 1, .operationId = 2}});
  VORN::RoomInfo room{.RoomId = start.RoomId, .BattleInfo = VORN::BattleInfo{.BattleId = 1}};
  std::vector<Bot> bots;
  for (auto& [id, member] : start.RoomMembers) room.RoomMembers.push_back(member), bots.emplace_back(id, 5);
  server::Fight fight(room, start.data.CurrentBoosHp, false);
  std::stringstream text;
  int disputes = 0;
  fight.disputed = [&](int64_t, auto&, const Script& battle) { battle.Write(text), ++disputes; };
  auto summary = *Device().Play(fight, start, bots);
  fight.Report(first, summary);
  fight.Verdict({});
  // A report that agrees with the fight raises no dispute, not even after the verdict.
  EXPECT_EQ(disputes, 0);
  // Only the win is turned round. Life and score stay true, so the replay can be checked against
  // them below.
  summary.IsWin = !summary.IsWin;
  fight.Report(first + 1000, summary);
  // Set before the assertion, which may leave the test and would otherwise leave the clock
  // standing.
  base::Clock::SetSpeed(1);
  ASSERT_EQ(disputes, 1);

  Match match(Script::Read(text));
  ASSERT_TRUE(match.Play(false));
  // The replay must side with the fight, and so against the report that was turned round.
  EXPECT_NE(match.IsWon(), summary.IsWin);
  EXPECT_THAT(match.Report(), testing::HasSubstr(fmt::format("life {} of", summary.RemainingLife)));
  EXPECT_THAT(match.Report(), testing::HasSubstr(fmt::format("score {},", summary.TotalScore)));
}

}
}
