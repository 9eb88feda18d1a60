/*
 * Tests the raid views one by one, mostly without the scenes that would use them. The fixture
 * opens the room list scene as a stage and puts each view under its canvas, where the tests feed
 * it records and read its texts and buttons. The status of the circle's raid is static, so the
 * fixture clears it before each test. The last tests use whole scenes of the first design.
 */
#include <gmock/gmock.h>

#include "client/Api/Battle/BattleMode.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Icons/EnemyIcon.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/RewardItemIcon.h"
#include "client/Common/Members/CircleMemberItem.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/RaidViews/RaidHeader.h"
#include "client/Common/RaidViews/RaidRewardContents.h"
#include "client/Common/Stamina/StaminaDialogs.h"
#include "client/Scenes/Raids/Developer/RoomScenes.h"
#include "client/Scenes/Raids/Lobby/RaidInvite.h"
#include "client/Scenes/Raids/Status/CircleRaid.h"
#include "client/Ui/Instantiate.h"
#include "tests/client/Screen.h"

namespace Vorn {
namespace {

using namespace VORN;
using testing::ElementsAre;

// The views stand in a scene that needs nothing of a server.
struct RaidViews : Screen {
  void SetUp() override {
    Screen::SetUp();
    Load("RoomList");
    Allow("The screen stands still");
    RaidManager::CircleRaidInfo = nullptr;
  }
  // Needs a loaded scene, as the view is hung under its "UICanvas". The scene keeps the view, so
  // the tests hold just a reference.
  template <class T> static T& Show(const char* path) {
    return Instantiate<T>(path, engine::Loop::FindFirst<SceneBase>()->Owner().Child("UICanvas"));
  }
  static Ref<CircleMemberInfo> Member(int id) {
    return CircleMemberInfo{.UserInfo = UserInfo{.Id = std::to_string(id), .Name = "m" + std::to_string(id)}};
  }
};

TEST_F(RaidViews, RowsAreOrderedAndTheCreateRowKnowsOfTheBoss) {
  auto room = [](const char* id, RoomState state, bool isInvited) {
    Ref<RoomInfo> info = RoomInfo{id, BattleInfo{0, 1, 1101, true}, state};
    InvitedMember self;
    self.UserId = RaidManager::SelfId();
    if (isInvited) info->InvitedMembers.push_back(self);
    return info;
  };
  RoomListInfo rooms{{room("A", RoomState::InPreparation, false), room("B", RoomState::InBattle, false),
                      room("C", RoomState::InBattle, true)}};
  // ToRows puts the row for creating a room at the end, after the rooms themselves.
  EXPECT_EQ(RaidUtility::ToRows(rooms).back().bossState, RaidBossState::None) << "before any status";
  RaidManager::CircleRaidInfo = CircleRaidInfo{.RaidState = CircleRaidState::Bossfight};
  auto rows = RaidUtility::ToRows(rooms);
  // Added by hand behind the create row, so the sort has an outside room to place.
  rows.push_back({.state = RaidRoomState::External, .roomId = "outside"});
  CircleRaid::SortRoomList(rows);
  std::vector<std::string> order;
  for (auto& row : rows) order.push_back(row.roomId.Str());
  // An invitation puts C first although it is in battle, while B, in battle without one, comes
  // last. The empty id is the create row, which stays ahead of the outside room.
  EXPECT_THAT(order, ElementsAre("C", "A", "", "outside", "B"));
  EXPECT_EQ(rows[2].bossState, RaidBossState::Fighting);

  auto& list = Show<RaidRoomListContent>("raids/room-list");
  list.SetDatum(rows);
  // Tapping the create row must not raise this event during the boss fight, so the handler itself
  // reports a failure.
  list.scroll->OnClickCreateRoomEvent.Add([] { ADD_FAILURE() << "the boss is being fought"; });
  Settle();
  TapCaption("他部隊がボス迎撃中");
  // A shorter list replaces the old rows. The rooms in battle are gone, and with them their
  // caption.
  list.SetDatum({rows[1]});
  EXPECT_FALSE(Says("出撃中"));
}

TEST_F(RaidViews, EachEnemyOfABattleIsListedOnce) {
  auto enemies = RaidUtility::GetEnemys(*MasterDataCollection::FindBattle(1001));
  EXPECT_GT(enemies.size(), 1u);
  EXPECT_EQ(std::set(enemies.begin(), enemies.end()).size(), enemies.size());
  EXPECT_EQ(RaidUtility::ToRaidDifficulty("hard"), RaidDifficulty::Easy);
}

TEST_F(RaidViews, TheHeaderRoundsHalvesToEvenAndItsTimerSurvivesHiding) {
  auto& header = Show<RaidHeader>("raids/header");
  auto& season = *MasterDataCollection::FindSeason(203512);
  // The third stage has a durability of 200.
  for (auto [progress, text] : {std::pair{0, "100%"}, {175, "12%"}, {25, "88%"}, {200, "0%"}}) {
    header.Setup(CircleRaidInfo{.SeasonId = season.id, .StageId = 3, .CurrentProgress = progress});
    EXPECT_EQ(header.durabilityText->GetText(), text);
  }
  // Without a stage there is no durability to divide by, and the text falls back to 0%.
  header.Setup(CircleRaidInfo{.SeasonId = season.id});
  EXPECT_EQ(header.durabilityText->GetText(), "0%");
  // Hiding the header must not stop its timer for good: shown again, it has to write the time that
  // is left.
  header.Owner().SetActive(false);
  header.Owner().SetActive(true);
  Run(1.2);
  EXPECT_THAT(header.timeLeftText->GetText().Str(), testing::MatchesRegex("[0-9]+日 [0-9]+:[0-9]+:[0-9]+"));
}

TEST_F(RaidViews, TheHeaderBeginsAnewWithTheSeason) {
  auto& header = Show<RaidHeader>("raids/header");
  auto place = [&] {
    auto& first = *header.rankingView->places.front();
    return first.playerName->value->GetText() + first.contribution->value->GetText();
  };
  // What the first place shows without any contributors. The header has to come back to it when
  // the season changes.
  auto before = place();
  // A season that is over, so the time left stops at zero and doesn't become negative.
  header.Setup(
      CircleRaidInfo{.SeasonId = 202401, .StageId = 3, .Contributors = {Contributor{"ミナト", 1400}}});
  Run(0.1);
  EXPECT_EQ(place(), "ミナト1400");
  EXPECT_EQ(header.timeLeftText->GetText(), "0日 00:00:00");
  header.Setup(CircleRaidInfo{.SeasonId = 203512, .StageId = 3});
  Run(0.1);
  EXPECT_EQ(place(), before);
  EXPECT_NE(header.timeLeftText->GetText(), "0日 00:00:00");
}

TEST_F(RaidViews, RewardsAreOrderedByStateAndTheTierLiesBelowTheContribution) {
  using enum ReciveState;
  ContributionRewardList list;
  // Receivable rewards come first, then those not yet earned, then the received ones. Within a
  // state the lower threshold leads, hence 5, 30, 20, 10.
  for (auto [state, threshold] :
       {std::pair{Recived, 10}, {Receivable, 30}, {NotReceived, 20}, {Receivable, 5}})
    list.RewardList.push_back(
        ContributionRewardInfo{threshold, RewardInfo{RewardContentType::Gold, 0, 1}, threshold, state});
  auto& rewards = Show<CircleRaidContributionRewardContent>("raids/ContributionRewards");
  rewards.SetDatum(list);
  std::vector<std::string> order;
  for (auto* item : rewards.Owner().GetAllBelow<ContributionRewardItem>())
    order.push_back(item->contributionText->GetText().Str());
  EXPECT_THAT(order, ElementsAre("5", "30", "20", "10"));

  auto& tiers = Show<CircleRaidSeasonRewardContent>("raids/SeasonRewards");
  // A contribution of 600 lies between the tiers of 500 and 1000, so 500 is the current one.
  SeasonRewardList season{{SeasonRewardInfo{{}, 100}, SeasonRewardInfo{{}, 500}, SeasonRewardInfo{{}, 1000}},
                          600};
  tiers.SetDatum(season);
  EXPECT_EQ(tiers.currentItem->contributionText->GetText(), "500");
  // Exactly the lowest threshold. A tier has to lie below the contribution, so 100 doesn't reach
  // the tier of 100 yet.
  season.CurrentCircleContribution = 100;
  tiers.SetDatum(season);
  EXPECT_TRUE(Says("まだ報酬に届いていません"));
}

TEST_F(RaidViews, TwoMembersAreSelectedByIdAndWhoHasLeftIsDropped) {
  auto& invite = Show<RaidInviteContent>("raids/Invite");
  auto selected = [&] {
    std::string names;
    for (auto& member : invite.GetInviteMemberList()) names += member->UserInfo->Name.Str();
    return names;
  };
  invite.SetMembers({Member(7), Member(1), Member(2), Member(3)}, nullptr, {});
  auto items = invite.Owner().GetAllBelow<RaidInviteMemberItem>();
  ASSERT_EQ(items.size(), 3u) << "the player is not listed";
  // Picks 3, then 1, then 2. Two is the limit, so the third call changes nothing, and the names
  // keep the order of choosing.
  for (int index : {2, 0, 1}) items[index]->CallAction();
  EXPECT_EQ(selected(), "m3m1");
  EXPECT_FALSE(items[1]->checkImage->IsOn());

  // New objects with known ids: member 3 must be recognised by id, and 1 is dropped because it has
  // left. The selection is copied first, since SetMembers rebuilds the list it comes from.
  invite.SetMembers({Member(2), Member(3)}, nullptr, CircleMemberRefs(invite.GetInviteMemberList()));
  EXPECT_EQ(selected(), "m3");
  // The same items now show other members, the first one 2 and the second one 3.
  EXPECT_FALSE(items[0]->checkImage->IsOn());
  // Calling the action on a selected member takes the selection back.
  items[1]->CallAction();
  EXPECT_EQ(selected(), "");
}

TEST_F(RaidViews, TheViewsThatNoScreenUsesShowTheirRecords) {
  auto& strip = Show<RaidEnemyScroll>("raids/Enemies");
  auto* enemy = RaidUtility::GetEnemys(*MasterDataCollection::FindBattle(1001)).front();
  // The strip shows five enemies at most, so seven become five, and the second table must clear
  // away the first one's icons.
  for (auto [enemies, shown] : {std::pair{7u, 5u}, {2u, 2u}}) {
    strip.CreateTable(EnemyRows(enemies, enemy));
    EXPECT_EQ(strip.Owner().GetAllBelow<EnemyIcon>().size(), shown);
  }

  auto& reward = Show<BattleRewardItem>("raids/BattleRewardItem");
  reward.SetUp({.contentType = "Item", .contentId = 2201001});
  EXPECT_EQ(reward.name->GetText(), "夜勤ドリンク");

  auto& cell = Show<RaidInviteMemberCell>("raids/InviteMemberCell");
  int invited = 0;
  cell.Initialize();
  cell.SetDatum(Member(1));
  cell.SetClickInviteEvent([&](auto&) { ++invited; });
  cell.inviteButton->Click();
  // Once the cell is marked as selected, a click invites nobody, and the count stays at 1.
  cell.selectCheck = true;
  cell.inviteButton->Click();
  EXPECT_EQ(invited, 1);
}

TEST_F(RaidViews, AStaminaQuantityStopsAtWhatIsOwnedAndAt99) {
  struct Case {
    int32_t stamina;
    int64_t owned;
    int32_t cost;
    int64_t most;
  };
  auto& quantity = StaminaUseQuantitySelectDialog::Create();
  // Each use costs the given amount and restores 5. Of 25 owned at 10 each, two uses fit, so 20 is
  // the most. With 4 stamina, 19 uses lead to 99 and a twentieth would pass it, so it stops at 190
  // of the 999 owned.
  for (auto [stamina, owned, cost, most] :
       {Case{0, 10, 10, 10}, {0, 25, 10, 20}, {0, 3, 1, 3}, {4, 999, 10, 190}}) {
    quantity.Initialize("夜警", "icon_dia", stamina, owned, 5, cost);
    EXPECT_FALSE(quantity.minusButton->IsInteractable());
    // More taps than the 19 that the longest case needs, so the rest must be ignored.
    for (int taps = 0; taps < 30; ++taps) quantity.Plus();
    EXPECT_EQ(quantity.UseResourceCount(), most);
    EXPECT_FALSE(quantity.plusButton->IsInteractable());
  }
}

TEST_F(RaidViews, TheRoomOfTheFirstDesignGoesToBattleBehindACurtain) {
  Load("Room");
  // Cleared first, so that the last check proves that going to battle has set it.
  Battle::BattleMode::IsMulti = false;
  auto& room = *engine::Loop::FindFirst<RoomController>();
  room.ToBattle();
  EXPECT_TRUE(room.暗幕->IsActive());
  // An empty builder stands for the battle scene, so that its name can become current without its
  // contents.
  engine::Scenes::SetSource([](const std::string&) { return [] {}; });
  RunUntil([] { return engine::Scenes::Current() == "Battle"; });
  // Reads the flag and clears it in one step, as it is static and would reach later tests.
  EXPECT_TRUE(std::exchange(Battle::BattleMode::IsMulti, false));
}

TEST_F(RaidViews, AnInactiveRoomOfTheFirstDesignLosesItsItem) {
  auto& scene = *engine::Loop::FindFirst<RoomListController>();
  scene.ルーム情報更新({{"one", true, true, 4, 2}, {"two", true, true, 4, 1}});
  // Room "one" is reported as inactive, which removes its item. Room "two" keeps a single item,
  // with its count of people going from 1 to 3.
  scene.ルーム情報更新({{"one", false}, {"two", true, true, 4, 3}});
  Settle();
  EXPECT_EQ(scene.roomItemParent->Children().size(), 1u);
  EXPECT_TRUE(Says("人数 3/4"));
}

}
}
