/*
 * The API classes are called here as screens call them, with single services replaced by lambdas.
 * Each test logs in, awaits calls with Finish and then compares the shared caches, mainly UserData
 * and Account::headerInfo, with what the server sent. Ordered failures show what happens to those
 * caches when a call or only its answer is lost. As the caches are static, the fixture disposes of
 * the user data after each test. The last test needs no server and uses no fixture.
 */
#include "client/Api/Cards/CharacterEnhanceApi.h"
#include "client/Api/Cards/DeckApi.h"
#include "client/Api/Cards/SkinApi.h"
#include "client/Api/Circles/CircleApi.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Api/Home/BadgeApi.h"
#include "client/Api/Home/LoginBonusApi.h"
#include "client/Api/Home/TutorialApi.h"
#include "client/Api/People/DMGiftApi.h"
#include "client/Api/People/DirectMessageApi.h"
#include "client/Api/People/FriendApi.h"
#include "client/Api/People/HonorApi.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Api/Story/ScenarioApi.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/TutorialService.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/UserData.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using namespace VORN;

namespace {

struct FacadeTest : NetScreen {
  void TearDown() override {
    NetScreen::TearDown();
    UserData::Dispose();
  }
};

// A reply is in the caches when the call ends; a failure changes nothing.
TEST_F(FacadeTest, RepliesAreKept) {
  UserDeckInfo deck;
  deck.Id = 4, deck.Name = "炎";
  // The lambda holds deck by reference, so each new Id below changes what the next call is sent.
  local.services.On(ICardService::GetDeckList, [&](auto&) { return List<Ref<UserDeckInfo>>{deck}; });
  Login();
  auto decks = Finish(DeckApi::GetDeckInfo());
  ASSERT_TRUE(decks);
  // Both sides must be the same object. With a mere copy in the cache, edits made through the list
  // would not reach it.
  EXPECT_EQ(UserData::Instance().UserDecks().At(4), decks->at(0)) << "screens edit the cached record";
  deck.Id = 5;
  EXPECT_TRUE(Finish(DeckApi::GetDeckInfo()));
  // Deck 4 is gone from the second reply but stays in the cache: replies are merged by Id.
  EXPECT_EQ(UserData::Instance().UserDecks().size(), 2u);
  local.failures.Order("ICardService/GetDeckList", {2, ""}, 1);
  deck.Id = 6;
  EXPECT_FALSE(Finish(DeckApi::GetDeckInfo()));
  EXPECT_EQ(UserData::Instance().UserDecks().size(), 2u);
}

// After a lost answer the server's deck tells whether it was saved: all of it, not only its rows.
TEST_F(FacadeTest, ADeckWhoseAnswerGotLostIsComparedAsAWhole) {
  // This is the deck as the server has it. Saving replaces it, and fetching hands out a copy so
  // that edits can't reach it from outside.
  Ref<UserDeckInfo> held(UserDeckInfo{.Id = 4, .ShortRangeCardIds = {1, 2}, .FavoriteCardId = 1});
  local.services.On(ICardService::GetDeckList,
                    [&](auto&) { return List<Ref<UserDeckInfo>>{UserDeckInfo(*held)}; });
  local.services.On(ICardService::SaveDeck, [&](auto&, const Ref<UserDeckInfo>& deck) {
    held = deck;
    return deck->Id;
  });
  Login();
  // Starts from the server's present deck, changes one thing and lets the next call of the given
  // name fail. SetDeckInfo then has to find out by itself whether the deck was saved.
  auto save = [&](const char* call, auto edit) {
    Ref<UserDeckInfo> deck = UserDeckInfo(*held);
    edit(*deck);
    local.failures.Order(call, {14, "切れました。"}, 1);
    return Finish(DeckApi::SetDeckInfo(deck));
  };
  // The plus turns each lambda into a function pointer, which gives the list one type. Only the
  // first edit touches the short range rows. A comparison of those alone would take the other two
  // for saved when they never arrived.
  for (auto edit : {+[](UserDeckInfo& deck) { deck.ShortRangeCardIds = {2}; },
                    +[](UserDeckInfo& deck) { deck.FavoriteCardId = 2; },
                    +[](UserDeckInfo& deck) { deck.TacticsCardIds = {7}; }}) {
    // The save doesn't reach the server, so the fetched deck differs from the wanted one. For the
    // second edit the favorite is still 1 and not 2.
    EXPECT_FALSE(save("ICardService/SaveDeck", edit));
    // Now the service has stored the deck before the answer is lost. The fetched deck matches, and
    // the call counts as a success.
    EXPECT_TRUE(save("ICardService/SaveDeck/reply", edit));
  }
}

TEST_F(FacadeTest, ASuccessMayComeWithoutARecord) {
  local.services.On(IUserService::UpdateUserHonorId, [](auto&&...) { return nullptr; });
  local.services.On(IScenarioService::ReleaseScenarioAsync, [](auto&&...) { return nullptr; });
  local.services.On(ICircleService::WithdrawalAsync, [](auto&&...) { return nullptr; });
  local.services.On(IFriendService::SendRequestAsync, [](auto&&...) { return nullptr; });
  local.services.On(IFriendService::ApproveRequestAsync, [](auto&&...) { return nullptr; });
  local.services.On(IFriendService::RejectRequestAsync, [](auto&&...) { return nullptr; });
  local.services.On(IFriendService::BreakFriendAsync, [](auto&&...) { return nullptr; });
  Login();
  // The header has to be there first, because SetHonorInfo writes the new honor into it.
  EXPECT_TRUE(Finish(WebApi::GetHeader()));
  EXPECT_TRUE(Finish(HonorApi::SetHonorInfo(7)));
  // The reply held no record, so the 7 can only come from the argument of the call.
  EXPECT_EQ(Account::headerInfo->UserInfo->HonorId, 7);
  EXPECT_TRUE(Finish(ScenarioApi::OpenScenario(1, ResourceInfo{2, 1})));
  EXPECT_TRUE(Finish(CircleApi::Withdrawal(1)));
  for (auto change :
       {FriendApi::SendRequest, FriendApi::ApproveRequest, FriendApi::RejectRequest, FriendApi::BreakFriend})
    EXPECT_TRUE(Finish(change(7)));
}

// The tabs that lead to requests are marked by these counts, also where a profile came from somewhere else.
TEST_F(FacadeTest, AnAnsweredRequestIsNoNews) {
  local.services.On(IFriendService::ApproveRequestAsync, [](auto&&...) { return nullptr; });
  local.services.On(IFriendService::RejectRequestAsync, [](auto&&...) { return nullptr; });
  local.services.On(IDirectMessageSettingService::UpdateRelationAsync, [](auto&&...) {
    return List<Ref<DirectMessageRelationInfo>>{
        DirectMessageRelationInfo{.Relation = UserDirectMessageRelation::Accept}};
  });
  Login();
  // A reference to the cached record itself, so the checks below see what the calls do to it.
  auto& badges = *UserData::Instance().BadgeInfo();
  badges.NewFriendRequestCount = 2, badges.DirectMessageRequestCount = 1;
  local.failures.Order("IFriendService/ApproveRequestAsync", {9, ""}, 1);
  EXPECT_FALSE(Finish(FriendApi::ApproveRequest(7)));
  // A failed answer leaves the request open, and the count with it.
  EXPECT_EQ(badges.NewFriendRequestCount, 2);
  EXPECT_TRUE(Finish(FriendApi::ApproveRequest(7)));
  EXPECT_TRUE(Finish(FriendApi::RejectRequest(8)));
  // Approving takes the count from 2 to 1 and rejecting from 1 to 0, so both count as answers.
  EXPECT_EQ(badges.NewFriendRequestCount, 0);
  EXPECT_TRUE(Finish(DirectMessageApi::UpdateRelationAsync(7, UserDirectMessageRelation::Accept)));
  EXPECT_EQ(badges.DirectMessageRequestCount, 0);
}

// The lists may have been fetched anew since the player chose what to give. Nobody waits for the next time.
TEST_F(FacadeTest, AGiftIsTakenFromWhatIsLeftNow) {
  local.services.On(IGiftService::SendGiftAsync, [](auto&&...) { return DirectMessageGiftInfo{}; });
  // The item list can't be fetched throughout the test, so the quantity checked below must come
  // from the cached record.
  local.failures.Order("IItemBoxService/ListUserItemAsync", {14, ""}, 1000);
  Login();
  auto& owned = UserData::Instance();
  owned.UpdateUserItem(UserItemInfo{1, 11, 9});
  owned.UpdateUserSkin(UserSkinInfo{2, 12, 9});
  // The caller's record still says 4 while the cache says 9. One is taken from the cached 9, which
  // leaves 8; going by the caller's record would give 3.
  EXPECT_TRUE(Finish(DMGiftApi::SendItemGift(5, GiftContentType::Item, UserItemInfo{1, 11, 4}, 1)));
  EXPECT_EQ(owned.UserItems().At(1)->Quantity, 8);
  EXPECT_TRUE(Finish(DMGiftApi::SendSkinGift(5, GiftContentType::Skin, UserSkinInfo{2, 12, 4}, 1)));
  EXPECT_EQ(owned.UserSkins().At(2)->Quantity, 8);
}

// The card is newer than the device's tables.
TEST_F(FacadeTest, AGrownCardWithoutARowIsKept) {
  local.services.On(ICardService::EnhanceCardAsync, [](auto&, int64_t id, auto&&...) {
    return Ref<UserCardInfo>(UserCardInfo{.Id = id, .CharacterCardId = 99, .Level = 4});
  });
  Login();
  EXPECT_TRUE(Finish(WebApi::GetHeader()));
  // Puts the card in the cache before it grows, so that the level found later shows whether the
  // reply was stored.
  UserData::Instance().UpdateUserCard(UserCardInfo{.Id = 3, .CharacterCardId = 99});
  // The flag is static and may be set from before. Cleared here, it tells only what EnhanceCard
  // does when it finds no row for card 99.
  MasterDataCollection::LoadError = false;
  EXPECT_TRUE(Finish(CharacterEnhanceApi::EnhanceCard(3, {}, 0)));
  EXPECT_EQ(UserData::Instance().UserCards().At(3)->Level, 4);
  EXPECT_FALSE(MasterDataCollection::LoadError) << "the player would be sent to the title";
}

TEST_F(FacadeTest, SkinsAreListedWithoutBeingKept) {
  // What is listed are skins that exist, one of them not even out yet. Keeping them would make
  // them look owned.
  local.services.On(ICharacterService::GetSkinListAsync,
                    [](auto&) { return List<Ref<SkinInfo>>{SkinInfo{704, SkinStatus::ComingSoon}}; });
  Login();
  auto skins = Finish(SkinApi::GetSkinList());
  ASSERT_TRUE(skins);
  EXPECT_EQ(skins->at(0)->SkinId, 704);
  EXPECT_TRUE(UserData::Instance().UserSkins().empty());
}

TEST_F(FacadeTest, OnlyJoinedCirclesAreTheOwn) {
  local.services.On(ICircleService::ListCircleAsync, [](auto&, CircleRelationStatus status) {
    CircleInfo circle;
    // The status number serves as the Id, so a circle that is found later tells which request it
    // came from.
    circle.Id = int64_t(status);
    return List<Ref<CircleInfo>>{circle};
  });
  Login();
  for (auto status : {CircleRelationStatus::Subscribed, CircleRelationStatus::Pending}) {
    EXPECT_TRUE(bool(Finish(CircleApi::ListCircle(status))));
  }
  // Both lists were fetched, but only the one asked for as Subscribed may stay. Its circle has Id
  // 1; the pending one would have brought a second entry.
  ASSERT_EQ(Delivery::Circle::SubscribedCircles().size(), 1u);
  EXPECT_EQ(Delivery::Circle::SubscribedCircles()[0]->Id, 1);
}

TEST_F(FacadeTest, TheTutorialEndsInTheHeaderToo) {
  UserInfo user;
  user.Name = "みさき";
  local.services.On(ITutorialService::FinishTutorialAsync, [&](auto&) { return Ref<UserInfo>(user); });
  Login();
  HeaderInfo header;
  // The header's user starts as a Tutee and without the name, so the checks below pass only if the
  // call updates the header as well.
  header.UserInfo = UserInfo{};
  header.UserInfo->UserKind = UserKind::Tutee;
  Account::headerInfo = header;
  EXPECT_TRUE(Finish(TutorialApi::FinishTutorial()));
  EXPECT_EQ(Account::headerInfo->UserInfo->UserKind, UserKind::Player);
  EXPECT_EQ(Account::headerInfo->UserInfo->Name, "みさき");
}

TEST_F(FacadeTest, EachBadgeCounterHasItsOwnCall) {
  using S = IBadgeService;
  // Each counter answers with a number of its own, and the last two return the id they were given.
  // A mixed-up call or a lost argument would therefore show in the list.
  local.services.On(S::GetNewApplicationForCircleCountAsync, [](auto&) { return 1; });
  local.services.On(S::GetClearedMissionCountAsync, [](auto&) { return 2; });
  local.services.On(S::GetNewPresentCountAsync, [](auto&) { return 3; });
  local.services.On(S::GetNewFriendRequestCountAsync, [](auto&) { return 4; });
  local.services.On(S::GetShareGachaCountAsync, [](auto&, int64_t id) { return int32_t(id); });
  local.services.On(S::GetNewContributionRewardCountAsync, [](auto&, int64_t id) { return int32_t(id); });
  Login();
  std::vector<std::optional<int32_t>> counts;
  auto count = [&](Asking<int32_t> asking) { counts.push_back(Finish(std::move(asking))); };
  count(BadgeApi::GetNewApplicationForCircleCount());
  count(BadgeApi::GetClearedMissionCount());
  count(BadgeApi::GetNewPresentCount());
  count(BadgeApi::GetNewFriendRequestCount());
  count(BadgeApi::GetShareGachaCount(50));
  count(BadgeApi::GetNewContributionRewardCount(60));
  // A failed count must come out as no value. A zero would say that there is nothing new.
  local.failures.Order("IBadgeService/GetClearedMissionCountAsync", {2, ""}, 1);
  count(BadgeApi::GetClearedMissionCount());
  EXPECT_THAT(counts, testing::ElementsAre(1, 2, 3, 4, 50, 60, std::nullopt));
}

TEST_F(FacadeTest, TheStoreOpensOnce) {
  std::vector<std::string> heard;
  // Both outcomes go into one list, which shows their order as well as their number.
  auto setUp = [&](PlatformProducts products) {
    PurchaseManager::Setup(
        products, [&] { heard.push_back("open"); },
        [&](auto reason) { heard.push_back(PurchaseManager::InitializeFailureReasonString(reason)); });
  };
  PlatformProducts products{{{"vorn.dia.60", 120, "ダイヤ60個"}}};
  const char* refused = "課金に対応していません。";
  setUp(products); // there is no purchase object
  PurchaseManager::CreatePurchaseObject();
  // A store with nothing to sell is refused too, even though the purchase object now exists.
  setUp({});
  setUp(products);
  setUp(products); // while the first is under way: refused, and told of its end
  EXPECT_THAT(heard, testing::ElementsAre(refused, refused, refused));
  // The two calls for the same products bring one "open" between them. If both sets of callbacks
  // were run in the same frame, the count would jump to 5 and this wait would not end.
  RunUntil([&] { return heard.size() == 4; });
  // Once the store is open, Setup answers at once, without a frame in between and without minding
  // the empty list.
  setUp({});
  EXPECT_THAT(heard, testing::ElementsAre(refused, refused, refused, "open", "open"));
}

// One day marked NowReceived in any of the bonuses is enough. Days received earlier or still to
// come don't count.
TEST(LoginBonus, IsDueWhenADayIsNowReceived) {
  auto bonus = [](std::initializer_list<LoginBonusRewardStatus> days) {
    LoginBonusInfo info;
    for (auto status : days) {
      LoginBonusRewardGroupInfo day;
      day.Status = status;
      info.RewardGroups.push_back(day);
    }
    return info;
  };
  using enum LoginBonusRewardStatus;
  EXPECT_FALSE(LoginBonusUtility::CheckLoginBonusInfos({}));
  // The null entry must be passed over and not dereferenced.
  EXPECT_FALSE(LoginBonusUtility::CheckLoginBonusInfos({bonus({Received, NotReceived}), nullptr}));
  // The first bonus has no days at all, and the search has to go on to the second.
  EXPECT_TRUE(LoginBonusUtility::CheckLoginBonusInfos({bonus({}), bonus({Received, NowReceived})}));
}

}
