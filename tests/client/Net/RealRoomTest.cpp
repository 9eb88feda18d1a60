#include "client/Net/ReconnectHubManager.h"
#include "core/State/UserData.h"
#include "tests/client/Net/NetScreen.h"
#include "tests/server/Battlefield.h"
#include "tests/server/HubPlayer.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;

namespace {

using Hub = IMultiBattleHub;

struct RealRoomTest : NetScreenOf<BattleServer> {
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

struct ShownLobby : engine::Component, IRoomEventReceiver {
  void ChengeRoomStatus() override {}
  void ToBattle() override {}
  void ReceiveStamp(const Ref<RoomMember>&, int64_t) override {}
  void Sortie() override {}
  void BreakUp() override {}
};

TEST_F(RealRoomTest, AfterALostAnswerTheRoomHasTheDeckThatTheLobbyShows) {
  Login("misaki");
  auto id = Welcome("misaki");
  int64_t otherDeck = local.possessions.Change(id, [](server::Owned& owned) {
    owned.Decks[1]->ShortRangeCardIds = owned.Decks[0]->ShortRangeCardIds;
    return owned.Decks[1]->Id;
  });
  UserData::Instance().UpdateUserDecks(local.possessions.Get(id).Decks);
  auto& battle = *MultiBattleHubHandler::Instance;
  EXPECT_TRUE(Finish(battle.Create(id)));
  ReconnectHubManager::Instance().MonitorMultiBattleHub();
  auto room = Ask(Hub::CreateRoomAndJoinAsync, int64_t(1), Ask(Hub::GetBattleListAsync, int64_t(1))->List[0],
                  DeckOf(id));
  battle.InRoom = true;
  battle.RoomEventReceiver = &engine::Object::Create("Lobby").Add<ShownLobby>();

  auto cardsInRoom = [&] {
    return local.rooms->Get(id, room->RoomId).RoomMembers[0]->UserCharacterCardInfo.size();
  };
  battle.IsDeckUnclear = true;
  Ask(Hub::ChangeDeckAsync, otherDeck);
  EXPECT_EQ(cardsInRoom(), 1u);
  battle.MultiBattleHub()->DisposeAsync().Wait();
  RunUntil([&] { return !battle.IsDeckUnclear; });
  EXPECT_EQ(cardsInRoom(), 2u);
  UserData::Dispose();
}

}
