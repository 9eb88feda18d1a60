#include <gmock/gmock.h>

#include "core/Shared/Hubs/ChatHub.h"
#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/MultiBattleHub.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/CircleExpeditionService.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/FriendService.h"
#include "core/Shared/Services/GachaService.h"
#include "core/Shared/Services/MissionService.h"
#include "core/Shared/Services/NortificationSettingService.h"
#include "core/Shared/Services/QuestService.h"
#include "core/Shared/Services/ShopService.h"
#include "core/Shared/Services/UserService.h"
#include "tests/core/Shared/Bytes.h"

using namespace VORN;

namespace {

TEST(Records, Requests) {
  struct Case {
    std::string body;
    std::string_view hex;
  };
  for (auto& [body, hex] : std::initializer_list<Case>{
           {ICardService::SaveDeckName.Request(2, ""), "92 02 a0"},
           {ICardService::SaveDeck.Request(UserDeckInfo{.Id = 2, .TacticsCardIds = {7}}),
            "96 02 c0 c0 c0 91 07 00"},
           {IUserService::UpdateProfileIconAsync.Request(300), "cd 01 2c"},
           {IUserService::UpdateProfileActiveTimeAsync.Request(21, 0, 23, 30), "94 15 00 17 1e"},
           {IQuestService::VictoryQuestAsync.Request(10, true, false, false), "94 0a c3 c2 c2"},
           {IBadgeService::GetBadgeInfo.Request(ReadTimes::Empty(), ReadTimes::Empty()), "92 80 80"},
           {IShopService::ListShopLinenupAsync.Request(ShopType::Profile), "02"},
           {IShopService::PreparePurchaseAsync.Request(42, std::nullopt), "92 2a c0"},
           {ICircleService::SearchCircleAsync.Request(true, 300, false, 9, {}, {}, {}),
            "97 c3 cd 01 2c c2 09 c0 c0 c0"},
           {ICircleService::RecoverCircleStaminaAsync.Request(
                7, {StaminaResourceInfo{StaminaResource::Gem, 10}}),
            "92 07 91 93 01 0a 00"},
           {IFriendService::SearchFriendsAsync.Request(FriendSearchCondition{}), "90"},
           {ICircleExpeditionService::ReactExpeditionAsync.Request(7, 9, {}), "93 07 09 c0"},
           {INortificationSettingService::SetCircleNortificationSettingAsync.Request(
                12, CircleNortificationSetting::All),
            "92 0c 1f"},
       }) {
    EXPECT_EQ(Hex(body), hex);
  }
}

TEST(Records, ACommandTravelsWithItsKind) {
  CommandRetreat retreat(7);
  retreat.UserId = 5;
  auto body = IMultiBattleHub::SendCommandAsync.Request(retreat);
  EXPECT_EQ(Hex(body), "92 d2 00 00 00 04 95 05 00 c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00 04 07");
  auto read = Unpack<Ref<BattleCommandBase>>(body);
  ASSERT_TRUE(read.As<CommandRetreat>());
  EXPECT_EQ(read.As<CommandRetreat>()->UnitId, 7);
  EXPECT_EQ(read->Time.Ticks(), 0);
}

TEST(Records, KeysOfBasesHolesAndAbsentMembers) {
  EXPECT_EQ(Hex(Pack(GachaPointExchangeResultInfo{.GachaPoint = 5})), "93 c0 c0 05");
  EXPECT_EQ(Hex(Pack(CircleRaidInfo{.CircleId = 12, .Contributors = List<Ref<Contributor>>::Empty()})),
            "9a 0c c0 c0 00 90 00 00 00 00 00");
  EXPECT_EQ(Hex(Pack(Ref<MemberBase>(InvitedMember()))), "92 d2 00 00 00 01 95 00 c0 00 00 00");
  auto stage = Unpack<DeparturedStageInfo>(FromHex("9c 05 a1 61 00 00 00 00 00 00 00 c0 02 09"));
  EXPECT_EQ(stage.State, ExpeditionState::Complete);
  EXPECT_EQ(stage.CircleExpeditionStageId, 9);
  auto lineup = Unpack<ShopLinenupInfo>(FromHex(
      "9e 01 c0 00 02 c0 c0 c0 c0 c0 c0 91 c0 92 d6 ff 00 00 00 01 00 a1 61 92 d6 ff 00 00 00 02 00"));
  EXPECT_EQ(lineup.ShopCategory, ShopCategory::SetSkin);
  EXPECT_EQ(lineup.EndAt.UnixSeconds(), 2);
  EXPECT_FALSE(lineup.ProductContents.at(0));
  EXPECT_EQ(UserPropertyInfo{}.Rank, 1);
  EXPECT_EQ(Unpack<UserPropertyInfo>(FromHex("90")).Rank, 0);
}

TEST(Records, MissionsByCategory) {
  auto mission = [](int category, int64_t id) {
    return MissionInfo{.Category = MissionCategory(category), .Id = id};
  };
  MissionListInfo list{.Missions = {mission(1, 1), nullptr, mission(0, 2), mission(1, 3), mission(9, 4)}};
  ASSERT_EQ(list.DailyMissions().size(), 2u);
  EXPECT_EQ(list.DailyMissions()[1]->Id, 3);
  EXPECT_TRUE(list.DisplaysBeginnerMissionsButton());
  EXPECT_TRUE(list.EventMissions().empty());
  EXPECT_FALSE(MissionListInfo{}.DisplaysBeginnerMissionsButton());

  EXPECT_TRUE((MissionInfo{.CurrentValue = 5, .ConditionValue = 5}.CanReceiveItem()));
  EXPECT_FALSE((MissionInfo{.CurrentValue = 6, .ConditionValue = 5}.CanReceiveItem()));
}

TEST(Records, ALogKeepsThePlaceOfAMessageThatItCannotRead) {
  // Of an unknown kind, without a body, and a stamp without a speaker.
  auto log = Unpack<ChatMessageLog>(FromHex("93 01 07 93 92 d2 00 00 00 07 91 91 05 92 d2 00 00 00 03 c0 "
                                            "92 d2 00 00 00 01 94 01 c0 92 d6 ff 00 00 00 02 00 2a"));
  ASSERT_EQ(log.Messages.size(), 3u);
  EXPECT_FALSE(log.Messages[0] || log.Messages[1]);
  ASSERT_TRUE(log.Messages[2].As<ChatStampMessage>());
  EXPECT_EQ(log.Messages[2].As<ChatStampMessage>()->StampId, 42);
  EXPECT_FALSE(log.Messages[2]->Speaker);
}

}
