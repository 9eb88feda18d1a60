/*
 * Checks that a raid outlives the screen that asked for its hub, and that one player's seen result
 * does not count for the next. The first test holds a join open while one routine stops and
 * another starts. The second works on the static state of the account and the raid manager.
 */
#include "client/Api/Raids/RaidManager.h"

#include "base/Home.h"
#include "client/Api/Start/ForgetPlayer.h"
#include "client/Net/ReconnectHubManager.h"
#include "tests/base/TestFolder.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using namespace VORN;

namespace {

using RaidManagerTest = NetScreen;

// The screen may be left while the hub is being joined.
TEST_F(RaidManagerTest, TheRaidHubIsConnectedAndWatchedWithoutTheScreenThatAsked) {
  std::atomic<int> joined = 0;
  // Blocks until released is set, so the join is surely unfinished when the first routine is
  // stopped.
  local.hubs.Add<ICircleRaidHub>().On(ICircleRaidHub::JoinAsync, [&](auto&) {
    ++joined;
    released.Wait();
  });
  Login();
  ReconnectHubManager::Instance().Reset();
  auto screen = engine::StartRoutine(RaidManager::ConnectRaidHub());
  RunUntil([&] { return joined == 1; });
  screen.Stop();
  auto next = engine::StartRoutine(RaidManager::ConnectRaidHub());
  released.Set();
  RunUntil([&] { return !next.IsRunning(); });
  EXPECT_EQ(joined, 1);

  // No routine is running by now, yet the dropped hub must be joined again.
  CircleRaidHubHandler::Instance->Drop();
  RunUntil([&] { return joined == 2; });
}

// Another player, whose battle began before the first one saw a result, plays on this device.
TEST_F(RaidManagerTest, TheNextPlayersBattleIsStillAwaited) {
  TestFolder home;
  base::Home::Set(home.Path());
  auto started = base::Clock::OffsetNow() + base::TimeSpan::FromMinutes(-1);
  HeaderInfo header{.CircleStaminaInfoList = {CircleStaminaInfo{.LastUseStaminaAt = started}}};
  Account::headerInfo = header;
  RaidManager::ResultSeenAt = base::Clock::UtcNow();
  EXPECT_FALSE(RaidManager::AwaitsResult());
  ForgetPlayer();
  // The same header, begun a minute before the first player's result: it counts as awaited only if
  // ResultSeenAt was forgotten as well.
  Account::headerInfo = header;
  EXPECT_TRUE(RaidManager::AwaitsResult());
  base::Home::Set({});
}

}
