#include <gmock/gmock.h>

#include "base/Clock.h"
#include "core/Shared/Hubs/TutorialBattleHub.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "tests/server/Battlefield.h"
#include "tests/server/HubPlayer.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;

namespace {

using Hub = IMultiBattleHub;
using Receiver = IMultiBattleHubReceiver;

struct Fighter : HubPlayer<Hub> {
  int64_t id, deckId;

  Fighter(WorldServer& local, const std::string& name) : HubPlayer(local.Login(name)) {
    id = *local.players.FindByName(name);
    local.circles.Welcome(id);
    deckId = local.possessions.Get(id).Decks[0]->Id;
    receiver->On(Receiver::OnJoinRoom, [this](const Ref<RoomMember>& who) { Note("+" + who->Name); });
    receiver->On(Receiver::OnLeaveRoom, [this](const Ref<RoomMember>& who) { Note("-" + who->Name); });
    receiver->On(Receiver::OnKick, [this](const Ref<RoomMember>& who) { Note("!" + who->Name); });
    receiver->On(Receiver::OnBreakUp, [this](const Ref<RoomInfo>&) { Note("break-up"); });
    receiver->On(Receiver::OnSendMission, [this](const Ref<RoomInfo>&) { Note("sortie"); });
    receiver->On(Receiver::OnBattleStart, [this](DateTime, const Ref<BattleData>&) { Note("start"); });
    receiver->On(Receiver::ReceiveBattleCommand, [this](const Ref<BattleCommandBase>& command) {
      Note(std::to_string(command->SequenceNo) + " by " + std::to_string(command->UserId));
    });
    receiver->On(Receiver::OnToBattleResult, [this](const Ref<BattleResultData>& seen) {
      result = seen;
      Note("result");
    });
    Connect();
  }
  Ref<BattleResultData> result;
};

struct BattleCalls : testing::Test {
  BattleServer local;
  server::Seasons& seasons = local.seasons;
  server::Raids& raids = local.raids;

  // Both in one room, ready, and on the field.
  void GoToBattle(Fighter& master, Fighter& guest) {
    auto battle = master.Ask(Hub::GetBattleListAsync, 1)->List[0];
    auto room = master.Ask(Hub::CreateRoomAndJoinAsync, 1, battle, master.deckId);
    guest.Ask(Hub::JoinRoomAsync, room->RoomId, guest.deckId);
    master.Ask(Hub::RoomReadyAsync);
    guest.Ask(Hub::RoomReadyAsync);
    master.Ask(Hub::SendMissionAsync);
    EXPECT_THAT(master.Heard(3), ElementsAre("+misaki", "+ren", "sortie"));
    EXPECT_THAT(guest.Heard(2), ElementsAre("+ren", "sortie"));
    auto data = master.Ask(Hub::ToBattleAsync);
    EXPECT_EQ(data->Difficulty, 12);
    EXPECT_EQ(data->WaveInfoList.size(), 2u);
    EXPECT_EQ(guest.Ask(Hub::ToBattleAsync)->WaveInfoList[0]->WaveId, 77);
    master.Ask(Hub::BattleReadyAsync);
    EXPECT_TRUE(master.Refuses(Hub::SendCommandAsync, Ref<BattleCommandBase>(CommandRetreat(1))));
    guest.Ask(Hub::BattleReadyAsync);
    EXPECT_THAT(master.Heard(1), ElementsAre("start"));
    EXPECT_THAT(guest.Heard(1), ElementsAre("start"));
  }
};

TEST_F(BattleCalls, ALobbyTellsWhoIsThere) {
  Fighter misaki(local, "misaki"), ren(local, "ren"), towa(local, "towa");
  auto battle = misaki.Ask(Hub::GetBattleListAsync, 1)->List[0];
  BattleInfo boss = *battle;
  boss.IsBossBattle = true;
  EXPECT_TRUE(misaki.Refuses(Hub::CreateRoomAndJoinAsync, 1, Ref<BattleInfo>(boss), misaki.deckId));
  EXPECT_TRUE(misaki.Refuses(Hub::CreateRoomAndJoinAsync, 1, battle, ren.deckId));
  EXPECT_TRUE(misaki.Refuses(Hub::RoomReadyAsync)) << "in no room";
  misaki.Ask(Hub::LeaveRoomAsync);

  auto room = misaki.Ask(Hub::CreateRoomAndJoinAsync, 1, battle, misaki.deckId);
  EXPECT_EQ(room->RoomMembers[0]->UserCharacterCardInfo.size(), 2u);
  EXPECT_THAT(misaki.Heard(1), ElementsAre("+misaki")) << "before the answer";
  EXPECT_EQ(misaki.Ask(Hub::InviteAsync, List<int64_t>{ren.id, towa.id})->InvitedMembers.size(), 2u);
  ren.Ask(Hub::JoinRoomAsync, room->RoomId, ren.deckId);
  auto full = towa.Ask(Hub::JoinRoomAsync, room->RoomId, towa.deckId);
  EXPECT_EQ(full->RoomMembers[2]->JoinIndex, 2);
  EXPECT_TRUE(full->InvitedMembers.empty());
  EXPECT_TRUE(ren.Refuses(Hub::KickAsync, towa.id)) << "not the master";
  EXPECT_TRUE(misaki.Refuses(Hub::SendMissionAsync)) << "nobody is ready";
  misaki.Ask(Hub::KickAsync, towa.id);
  EXPECT_THAT(misaki.Heard(4), ElementsAre("+ren", "+towa", "!towa", "-towa"));
  misaki.Ask(Hub::LeaveRoomAsync);
  EXPECT_THAT(ren.Heard(6), ElementsAre("+ren", "+towa", "!towa", "-towa", "-misaki", "break-up"));
  EXPECT_TRUE(ren.Ask(Hub::GetRoomListInfoAsync, 1)->List.empty());

  ren.Ask(Hub::CreateRoomAndJoinAsync, 1, battle, ren.deckId);
  ren.Disconnect();
  ren.Connect();
  ren.Ask(Hub::ReconnectAsync);
  EXPECT_THAT(ren.Heard(2), ElementsAre("+ren", "+ren")) << "still there";
  ren.Disconnect();
  // The server hears of the cut a little later.
  bool isGivenUp = false;
  for (int minutes = 0; minutes < 200 && !isGivenUp; minutes += 2) {
    base::Clock::Advance(base::TimeSpan::FromMinutes(2));
    isGivenUp = misaki.Ask(Hub::GetRoomListInfoAsync, 1)->List.empty();
  }
  EXPECT_TRUE(isGivenUp);
  ren.Connect();
  ren.Ask(Hub::ReconnectAsync);
  EXPECT_THAT(ren.Heard(1), ElementsAre("break-up"));
}

TEST_F(BattleCalls, ARoomKeepsItsMasterWhoComesInAgain) {
  Fighter misaki(local, "misaki"), ren(local, "ren");
  auto battle = misaki.Ask(Hub::GetBattleListAsync, 1)->List[0];
  auto room = misaki.Ask(Hub::CreateRoomAndJoinAsync, 1, battle, misaki.deckId);
  misaki.Disconnect();
  misaki.Connect();
  misaki.Ask(Hub::JoinRoomAsync, room->RoomId, misaki.deckId);
  ren.Ask(Hub::JoinRoomAsync, room->RoomId, ren.deckId);
  EXPECT_THAT(misaki.Heard(2), ElementsAre("+misaki", "+ren"));

  misaki.Ask(Hub::OpenExternalMatchingAsync);
  auto otherCircle = local.circles.Found("other", CircleType::Normal, misaki.id);
  EXPECT_TRUE(misaki.Refuses(Hub::JoinExternalRoomAsync, otherCircle, misaki.deckId)) << "it is her own";
  ren.Ask(Hub::RoomReadyAsync);
  EXPECT_EQ(ren.Ask(Hub::GetRoomInfoAsync, room->RoomId)->RoomMembers.size(), 2u);
}

TEST_F(BattleCalls, CommandsAreNumberedForAllAndComeAgainAfterACut) {
  Fighter misaki(local, "misaki"), ren(local, "ren");
  GoToBattle(misaki, ren);
  auto a = std::to_string(misaki.id), b = std::to_string(ren.id);
  CommandSummonUnit forged(1, 2, 3, 0);
  forged.UserId = ren.id;
  misaki.Ask(Hub::SendCommandAsync, Ref<BattleCommandBase>(forged));
  EXPECT_THAT(ren.Heard(1), ElementsAre("1 by " + a));
  ren.Disconnect();
  misaki.Ask(Hub::SendCommandAsync, Ref<BattleCommandBase>(CommandRetreat(1)));
  EXPECT_EQ(misaki.Ask(Hub::HarmonizeAsync)->CommandSequenceNo, 2);
  ren.Connect();
  ren.Ask(Hub::ReconnectAsync);
  ren.Ask(Hub::SendCommandAsync, Ref<BattleCommandBase>(CommandHaraKiri(2)));
  EXPECT_THAT(ren.Heard(3), ElementsAre("1 by " + a, "2 by " + a, "3 by " + b));
  EXPECT_THAT(misaki.Heard(3), ElementsAre("1 by " + a, "2 by " + a, "3 by " + b));
}

TEST_F(BattleCalls, AVictoryBringsRewardsOnceAndWearsTheStageDown) {
  Fighter misaki(local, "misaki"), ren(local, "ren");
  GoToBattle(misaki, ren);
  EXPECT_EQ(local.circles.StaminaOf(ren.id)[0]->Stamina, 6);
  HubPlayer<ICircleRaidHub> watcher(misaki.connection);
  watcher.receiver->On(ICircleRaidHubReceiver::OnUpdateInfo, [&](int64_t, const Ref<CircleRaidInfo>& info) {
    watcher.Note(std::to_string(info->CurrentProgress));
  });
  watcher.Connect();
  watcher.Ask(ICircleRaidHub::JoinAsync);
  UserSimulationData summary{.IsWin = true, .TotalScore = 600, .RemainingLife = 10};
  summary.UserData = {nullptr};
  EXPECT_TRUE(misaki.Refuses(Hub::BattleEndAsync, Ref<UserSimulationData>(summary)));
  summary.UserData = {UserResultData{misaki.id, 1, 200, 1}, UserResultData{ren.id, 2, 400, 1}};
  misaki.Ask(Hub::BattleEndAsync, Ref<UserSimulationData>(summary));
  ren.Ask(Hub::BattleEndAsync, Ref<UserSimulationData>(summary));
  EXPECT_THAT(misaki.Heard(1), ElementsAre("result"));
  EXPECT_EQ(misaki.result->Grade, ResultGrade::GradeA);
  EXPECT_EQ(misaki.result->MvpUserId, ren.id);
  EXPECT_EQ(misaki.result->Ranking[1]->CurrentRank, 2);
  EXPECT_EQ(misaki.result->Rewards.size(), 2u);
  misaki.Ask(Hub::BattleEndAsync, Ref<UserSimulationData>(summary));
  EXPECT_THAT(misaki.Heard(1), ElementsAre("result")) << "told again";
  misaki.Disconnect();
  misaki.Connect();
  misaki.Ask(Hub::BattleEndAsync, Ref<UserSimulationData>(summary));
  EXPECT_THAT(misaki.Heard(1), ElementsAre("result")) << "over a new connection, without a return";
  EXPECT_EQ(local.players.Get(misaki.id).Info->UserPropertyInfo->Gold, 114) << "but not given again";

  EXPECT_THAT(watcher.Heard(1), ElementsAre("20"));
  auto raid = raids.InfoOf(1);
  EXPECT_EQ(raid.RaidState, CircleRaidState::Bossfight);
  EXPECT_EQ(raid.CurrentBossHp, 5000);
  EXPECT_EQ(raid.Contributors[0]->contribution, 100);
  auto boss = raids.BattlesOf(1)[0];
  EXPECT_EQ(boss->BattleId, Battlefield::BossBattle);
  raids.Finish(1, *boss, false, 3000, {});
  EXPECT_EQ(raids.Get(1).BossHp, 3000);
  raids.Finish(1, *boss, false, 0, {});
  EXPECT_EQ(raids.Get(1).Progress, 10) << "both tries failed: half of the stage is back";
}

TEST_F(BattleCalls, ABattlesTimeIsNoCalendar) {
  Fighter misaki(local, "misaki"), ren(local, "ren");
  GoToBattle(misaki, ren);
  DateTime stamp;
  misaki.receiver->On(Receiver::ReceiveBattleCommand, [&](const Ref<BattleCommandBase>& command) {
    stamp = command->Time;
    misaki.Note("command");
  });
  base::Clock::SetSpeed(0);
  auto before = misaki.Ask(Hub::HarmonizeAsync)->CurrentTime;
  base::Clock::SetUtcNow(base::Clock::UtcNow() - TimeSpan::FromMinutes(1));
  auto after = misaki.Ask(Hub::HarmonizeAsync)->CurrentTime;
  misaki.Ask(Hub::SendCommandAsync, Ref<BattleCommandBase>(CommandRetreat(1)));
  misaki.Heard(1);
  base::Clock::SetUtcNow(base::Clock::UtcNow() + TimeSpan::FromMinutes(1));
  base::Clock::SetSpeed(1);
  EXPECT_EQ(after, before);
  // A whole tick ahead: never in one that this answer lets somebody run.
  EXPECT_GE((stamp - before).TotalSeconds(), 1.0 / 15);
}

TEST_F(BattleCalls, TheLessonPaysOnce) {
  Fill(MasterDataCollection::battleMaster,
       {{.id = 9001, .operationId = 1, .winRewardGroupId = 5, .winRewardCount = 1}});
  HubPlayer<ITutorialBattleHub> player(local.Login("misaki"));
  player.receiver->On(
      ITutorialBattleHubReceiver::ReceiveBattleCommand,
      [&](const Ref<BattleCommandBase>& command) { player.Note("by " + std::to_string(command->UserId)); });
  player.receiver->On(ITutorialBattleHubReceiver::OnToBattleResult, [&](const Ref<BattleResultData>& result) {
    player.Note(std::to_string(result->Rewards.size()));
  });
  player.Connect();
  for (auto* rewards : {"1", "0"}) {
    player.Ask(ITutorialBattleHub::CreateRoomAndJoinAsync);
    player.Ask(ITutorialBattleHub::RoomReadyAsync);
    player.Ask(ITutorialBattleHub::ToBattleAsync);
    player.Ask(ITutorialBattleHub::BattleReadyAsync);
    CommandRetreat companions(1), own(1);
    companions.UserId = -2;
    own.UserId = 7;
    player.Ask(ITutorialBattleHub::SendCommandAsync, Ref<BattleCommandBase>(companions));
    player.Ask(ITutorialBattleHub::SendCommandAsync, Ref<BattleCommandBase>(own));
    player.Ask(ITutorialBattleHub::BattleEndAsync, Ref<UserSimulationData>(UserSimulationData{.IsWin = true}),
               30);
    EXPECT_THAT(player.Heard(3), ElementsAre("by -2", "by 1", rewards));
  }
  EXPECT_EQ(local.players.Get(1).Info->UserPropertyInfo->TutorialProgress, 30);
}

TEST_F(BattleCalls, ASeasonRewardsItsCirclesByTheirPlaceWhenPlayersComeHome) {
  Fill(MasterDataCollection::seasonRewardMaster, {{.id = 1,
                                                   .groupId = 1,
                                                   .contributionStart = 1,
                                                   .contributionEnd = 1,
                                                   .content1Type = "Gold",
                                                   .content1Quantity = 50},
                                                  {.id = 2,
                                                   .groupId = 1,
                                                   .contributionStart = 2,
                                                   .contributionEnd = 9,
                                                   .content1Type = "Gold",
                                                   .content1Quantity = 20}});
  RegisterCheckin(local.services, seasons, local.possessions);
  auto best = local.Login("misaki"), second = local.Login("ren"), idle = local.Login("towa");
  auto id = [&](const char* name) { return *local.players.FindByName(name); };
  auto add = [&](int64_t circleId, int64_t userId, int64_t contribution) {
    Dictionary<int64_t, int64_t> contributions;
    contributions[userId] = contribution;
    seasons.Add(3, circleId, contributions);
  };
  add(1, id("misaki"), 300);
  add(2, id("ren"), 100);
  // Asks several times at once, as somebody might who wants more.
  auto takeGold = [](auto& player) {
    std::vector<decltype(player->Call(ICheckinService::CheckinAsync))> calls;
    for (int i = 0; i < 20; ++i) calls.push_back(player->Call(ICheckinService::CheckinAsync));
    int64_t gold = 0;
    for (auto& call : calls) {
      for (auto& reward : call.Result().Response) gold += reward->ContentQuantity;
    }
    return gold;
  };
  EXPECT_EQ(takeGold(best), 0) << "the season still runs";
  base::Clock::Advance(base::TimeSpan::FromDays(2));
  EXPECT_EQ(takeGold(best), 50);
  EXPECT_EQ(takeGold(best), 0);
  EXPECT_EQ(takeGold(second), 20);
  EXPECT_EQ(takeGold(idle), 0);
}

}
