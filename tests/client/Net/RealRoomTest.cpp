#include "base/Clock.h"
#include "client/Net/ReconnectHubManager.h"
#include "server/Battles/BattleRooms.h"
#include "tests/client/Net/NetScreen.h"
#include "tests/server/HubPlayer.h"
#include "tests/server/SmallWorld.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;

namespace {

using Hub = IMultiBattleHub;

// One battle in one season.
struct SmallSeason {
  SmallSeason() {
    auto now = base::Clock::UtcNow(), end = now + base::TimeSpan::FromDays(1);
    Fill(MasterDataCollection::seasonMaster,
         {{.id = 3, .stageGroupId = 1, .seasonRewardGroupId = 1, .startAt = now, .endAt = end}});
    Fill(MasterDataCollection::stageMaster,
         {{.id = 1, .groupId = 1, .order = 1, .durability = 20, .normalBattleGroupId = 1}});
    Fill(MasterDataCollection::battleGroupMaster, {{.id = 1, .groupId = 1, .battle1Id = 1001}});
    Fill(MasterDataCollection::battleMaster, {{.id = 1001, .operationId = 1, .stamina = 4}});
    Fill(MasterDataCollection::operationMaster, {{.id = 1, .waveGroup1 = 1}});
    Fill(MasterDataCollection::waveGroupMaster, {{.id = 1, .waveId1 = 77}});
  }
};

struct RealRoomTest : NetScreenOf<WorldServer> {
  SmallSeason season;
  server::Relations relations{local.database, local.players};
  server::Chat chat{local.database, local.players, local.circles, relations, local.possessions};
  server::Seasons seasons{local.database};
  server::Raids raids{local.database, local.players, seasons};
  server::RaidWatch watch{raids, local.circles};
  server::BattleRooms rooms{local.database, local.players, local.circles, local.possessions,
                            raids,          watch,         chat};

  RealRoomTest() {
    RegisterBattles(local.hubs, rooms);
    local.Listen();
  }

  int64_t Welcome(const std::string& name) {
    auto id = *local.players.FindByName(name);
    local.circles.Welcome(id);
    return id;
  }
  int64_t DeckOf(int64_t userId) { return local.possessions.Get(userId).Decks[0]->Id; }
  template <class Row, class... Arguments> auto Ask(const Row& method, const Arguments&... arguments) {
    auto& hub = *MultiBattleHubHandler::Instance->MultiBattleHub();
    auto result = Finish(WebApi::CallHub(hub.Call(method, arguments...)));
    EXPECT_TRUE(result.IsSuccess) << method.name;
    return result.Response;
  }
};

TEST_F(RealRoomTest, WhoeverIsCutOffLacksNoCommand) {
  Login("misaki");
  auto id = Welcome("misaki");
  auto& battle = *MultiBattleHubHandler::Instance;
  EXPECT_TRUE(Finish(battle.Create(id)));
  ReconnectHubManager::Instance().MonitorMultiBattleHub();
  std::vector<std::string> commands;
  auto token = battle.CommandLogged.Add([&](auto& line) { commands.push_back(line); });

  auto room = Ask(Hub::CreateRoomAndJoinAsync, int64_t(1), Ask(Hub::GetBattleListAsync, int64_t(1))->List[0],
                  DeckOf(id));
  battle.InRoom = true;
  HubPlayer<Hub> ren(local.Login("ren"));
  auto renId = Welcome("ren");
  ren.Connect();
  ren.Ask(Hub::JoinRoomAsync, room->RoomId, DeckOf(renId));
  RunUntil([&] { return battle.RoomMembers.size() == 2; });
  EXPECT_EQ(battle.GetMemberNo(renId), 1);
  ren.Ask(Hub::RoomReadyAsync);
  Ask(Hub::RoomReadyAsync);
  RunUntil([&] { return battle.IsRoomAllReady(); });

  Ask(Hub::SendMissionAsync);
  Ask(Hub::ToBattleAsync), ren.Ask(Hub::ToBattleAsync);
  Ask(Hub::BattleReadyAsync), ren.Ask(Hub::BattleReadyAsync);
  ren.Ask(Hub::SendCommandAsync, Ref<BattleCommandBase>(CommandRetreat(1)));
  RunUntil([&] { return commands.size() == 1; });

  battle.MultiBattleHub()->DisposeAsync().Wait();
  ren.Ask(Hub::SendCommandAsync, Ref<BattleCommandBase>(CommandRetreat(2)));
  RunUntil([&] { return commands.size() == 3; });
  auto line = [&](int unit) { return fmt::format("CommandRetrea[{}]t:UnitId[{}]", renId, unit); };
  EXPECT_THAT(commands, ElementsAre(line(1), line(1), line(2))) << "all of them come again";
  battle.CommandLogged.Remove(token);
  ren.Disconnect();
}

}
