#include <gmock/gmock.h>

#include "base/Clock.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/UserService.h"
#include "tests/server/Battlefield.h"
#include "tests/server/HubPlayer.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;

namespace {

struct ChatPlayer : HubPlayer<IChatHub> {
  int64_t id;

  ChatPlayer(LocalServer& local, const std::string& name) : HubPlayer(local.Login(name)) {
    id = *local.players.FindByName(name);
    local.circles.Welcome(id);
    receiver->On(IChatHubReceiver::OnReceiveCircleTextMessage,
                 [this](int64_t, const Ref<ChatTextMessage>& message) {
                   Note(message->Speaker->Name + ": " + message->Message);
                 });
    receiver->On(IChatHubReceiver::OnReceiveDirectTextMessage, [this](const Ref<ChatTextMessage>& message) {
      Note(message->Speaker->Name + ", quietly: " + message->Message);
    });
    receiver->On(IChatHubReceiver::OnJoinCircleChat,
                 [this](int64_t, const Ref<ChatUserInfo>& user) { Note(user->Name + " came"); });
    receiver->On(IChatHubReceiver::OnLeaveCircleChat,
                 [this](int64_t, const Ref<ChatUserInfo>& user) { Note(user->Name + " went"); });
    Connect();
    Ask(IChatHub::JoinChatAsync);
  }
};

struct ChatCalls : testing::Test {
  BattleServer local;

  ChatCalls() { local.Listen(); }
};

TEST_F(ChatCalls, ACircleHearsWhatItsMembersSayAndCanReadItLater) {
  ChatPlayer misaki(local, "misaki");
  EXPECT_THAT(misaki.Heard(1), ElementsAre("misaki came"));
  {
    ChatPlayer ren(local, "ren");
    EXPECT_THAT(ren.Heard(1), ElementsAre("ren came"));
    misaki.Ask(IChatHub::SendCircleTextMessageAsync, 1, "こんばんは");
    EXPECT_THAT(ren.Heard(1), ElementsAre("misaki: こんばんは"));
  }
  EXPECT_THAT(misaki.Heard(3), ElementsAre("ren came", "misaki: こんばんは", "ren went"));
  EXPECT_TRUE(misaki.Refuses(IChatHub::SendCircleTextMessageAsync, 2, "x")) << "no such circle";
  auto foreign = local.circles.Found("よそ", CircleType::Normal, 0);
  EXPECT_TRUE(misaki.Refuses(IChatHub::SendCircleTextMessageAsync, foreign, "x"));
  EXPECT_TRUE(misaki.Refuses(IChatHub::GetCircleChatMessageLogAsync, foreign, 50));
  for (auto* text : {"　", "\n\n", "\u200B\u200B", "\u0301"})
    EXPECT_TRUE(misaki.Refuses(IChatHub::SendCircleTextMessageAsync, 1, text)) << text;
  EXPECT_TRUE(misaki.Refuses(IChatHub::SendCircleStampMessageAsync, 1, SmallWorld::Icon)) << "no sticker";

  misaki.Ask(IChatHub::SendCircleTextMessageAsync, 1, "お\nや\u2028すみ");
  auto log = misaki.Ask(IChatHub::GetCircleChatMessageLogAsync, 1, 1);
  ASSERT_EQ(log->Messages.size(), 1u);
  EXPECT_EQ(log->Messages[0].As<ChatTextMessage>()->Message, "お や すみ");
}

TEST_F(ChatCalls, TwoMayWriteWhenBothHaveSaidYes) {
  ChatPlayer misaki(local, "misaki"), ren(local, "ren");
  auto set = [](ChatPlayer& player, ChatPlayer& other, UserDirectMessageRelation relation) {
    return player.connection->Call(IDirectMessageSettingService::UpdateRelationAsync, other.id, relation)
        .Result()
        .Response;
  };
  auto relationsOf = [](ChatPlayer& player) {
    std::vector<UserDirectMessageRelation> seen;
    for (auto& relation : player.connection->Call(IDirectMessageSettingService::GetDirectMessageRelationAsync)
                              .Result()
                              .Response)
      seen.push_back(relation->Relation);
    return seen;
  };
  using enum UserDirectMessageRelation;
  EXPECT_TRUE(misaki.Refuses(IChatHub::SendDirectTextMessageAsync, ren.id, "x"));
  EXPECT_TRUE(set(misaki, ren, Accept).empty()) << "asked, and not yet answered";
  EXPECT_THAT(relationsOf(ren), ElementsAre(Requested));
  EXPECT_EQ(ren.Ask(IChatHub::GetDirectMessageListAsync, 20, ReadTimes())->RequestList.size(), 1u);
  EXPECT_EQ(set(ren, misaki, Accept)[0]->UserInfo->Name, "misaki");

  misaki.Heard(0), ren.Heard(0);
  misaki.Ask(IChatHub::SendDirectTextMessageAsync, ren.id, "起きてる？");
  EXPECT_THAT(ren.Heard(1), ElementsAre("misaki, quietly: 起きてる？"));

  auto unread = [&](ChatPlayer& player, const ReadTimes& times) {
    return player.connection->Call(IBadgeService::GetBadgeInfo, times, ReadTimes())
        .Result()
        .Response->UnreadDirectMessageCount;
  };
  ReadTimes justNow;
  // As a device keeps it: in whole seconds.
  justNow[misaki.id] = {
      base::DateTime(base::Clock::UtcNow().Ticks() / base::TicksPerSecond * base::TicksPerSecond), 0};
  EXPECT_EQ(unread(ren, {}), 1);
  EXPECT_EQ(unread(ren, justNow), 0);
  EXPECT_EQ(unread(misaki, {}), 0) << "her own";

  EXPECT_EQ(set(ren, misaki, Denied)[0]->Relation, Denied);
  EXPECT_TRUE(misaki.Refuses(IChatHub::SendDirectTextMessageAsync, ren.id, "x"));
  EXPECT_TRUE(relationsOf(misaki).empty());
}

TEST_F(ChatCalls, NobodyDrownsACircle) {
  ChatPlayer misaki(local, "misaki"), ren(local, "ren");
  ren.Ask(IChatHub::SendCircleTextMessageAsync, 1, "こんばんは");
  base::Clock::SetSpeed(0);
  for (int i = 0; i < 10'000; ++i) misaki.hub->FireAndForget(IChatHub::SendCircleTextMessageAsync, 1, "あ");
  EXPECT_TRUE(misaki.Refuses(IChatHub::SendCircleTextMessageAsync, 1, "あ"));
  auto log = ren.Ask(IChatHub::GetCircleChatMessageLogAsync, 1, 50);
  EXPECT_EQ(log->Messages[0].As<ChatTextMessage>()->Message, "こんばんは");
  base::Clock::Advance(base::TimeSpan::FromSeconds(1));
  base::Clock::SetSpeed(1);
  EXPECT_FALSE(misaki.Refuses(IChatHub::SendCircleTextMessageAsync, 1, "ごめん"));
}

TEST_F(ChatCalls, ADeviceWhoseAccountIsGoneNeitherSpeaksNorHears) {
  ChatPlayer misaki(local, "misaki"), ren(local, "ren"), towa(local, "towa");
  misaki.Heard(3), ren.Heard(2);
  auto code =
      towa.connection->Call(IUserService::CreateInheritedPassword, "geheim123").Result().Response->Code;
  local.Connect()
      ->Call(IRegistrationService::ExecuteInheritedPassword, code, "geheim123", std::string(36, 'n'))
      .Wait();
  EXPECT_ANY_THROW(towa.Ask(IChatHub::SendCircleTextMessageAsync, 1, "まだいる"));
  towa.hub->WaitForDisconnect().Wait();
  EXPECT_THAT(misaki.Heard(1), ElementsAre("towa went"));
  EXPECT_THAT(ren.Heard(1), ElementsAre("towa went"));

  ren.connection->Call(IUserService::DeleteUserAsync).Wait();
  misaki.Ask(IChatHub::SendCircleTextMessageAsync, 1, "誰かいる？");
  auto call = ren.hub->Call(IChatHub::SendCircleTextMessageAsync, 1, "まだいる");
  call.Wait();
  EXPECT_EQ(HubResult<Nil>(call).Status->Code, ApiUtils::AccountDeleteApplying);
  EXPECT_TRUE(ren.Heard(0).empty());
  EXPECT_THAT(misaki.Heard(2), testing::UnorderedElementsAre("ren went", "misaki: 誰かいる？"));
}

TEST_F(ChatCalls, EveryBadgeIsAnswered) {
  ChatPlayer misaki(local, "misaki"), ren(local, "ren");
  ren.Ask(IChatHub::SendCircleTextMessageAsync, 1, "こんばんは");
  local.relations.Set(ren.id, misaki.id, UserDirectMessageRelation::Accept);
  auto& connection = *misaki.connection;
  EXPECT_EQ(
      connection.Call(IBadgeService::GetUnreadCircleChatMessageCountAsync, ReadTimes()).Result().Response, 1);
  EXPECT_EQ(connection.Call(IBadgeService::GetDirectMessageRequestCountAsync).Result().Response, 1);
  EXPECT_TRUE(connection.Call(IBadgeService::IsNewDailyFreeItemAsync).Result().IsSuccess());
  EXPECT_TRUE(connection.Call(IBadgeService::CanExchangeGachaCountAsync).Result().IsSuccess());
}

}
