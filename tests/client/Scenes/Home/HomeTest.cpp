// The screen itself: how it starts, who stands there, what its bars show.

#include "client/Common/BattleModels/CharacteAttachPoint.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Overlay/CommunicationNews.h"
#include "client/Scenes/Home/DeveloperControls.h"
#include "client/Scenes/Home/HomeCharacterController.h"
#include "client/Ui/Instantiate.h"
#include "core/Battle/BattleData.h"
#include "core/Shared/Services/CardService.h"
#include "core/State/SaveDataUtility.h"
#include "core/Wire/ServerClock.h"
#include "engine/Figures/Attire.h"
#include "tests/client/Scenes/Home/HomeScreen.h"

namespace Vorn {

using namespace VORN;
using testing::ElementsAre;

namespace {

// Asks the scene anew on each call, so it keeps up with another Enter or a turned page. It gives
// null while no model stands under the root, which lets RunUntil take the function itself as its
// condition.
engine::Object* Figure() { return HomeScreen::Scene().homeCharacterContent->modelRoot->Child(0); }

}

TEST_F(HomeScreen, ShowsWhoThePlayerIs) {
  // A value that entering has to replace. Without it, an id left behind by an earlier test could
  // satisfy the last check.
  Battle::BattleData::OperationId = -1;
  auto& header = *Enter().header;
  EXPECT_EQ(header.userName->GetText(), "ミナト");
  EXPECT_EQ(engine::Sight::Read(*header.userRank), "Rank47");
  EXPECT_EQ(header.userGachaStone->GetText(), "3,400");
  EXPECT_EQ(header.circleName->GetText(), "夜明けの見回り隊") << "the one that was out last";
  EXPECT_EQ(Battle::BattleData::OperationId, MasterDataCollection::OperationIds().front());
}

// Follows one figure through its idle cycle, then turns the page to another one and taps it.
TEST_F(HomeScreen, SomebodyOfTheDeckKeepsThePlayerCompany) {
  Enter();
  RunUntil(Figure);
  // A handle and not a pointer, because the second swipe destroys this figure and Lives() must
  // still be able to answer afterwards.
  engine::Handle<engine::Object> first = Figure();
  // Looks the figure up on each call, so after the swipe it speaks of the new one.
  auto isIn = [](const char* state) { return Figure()->Get<engine::Animator>()->IsIn(state); };
  // Waits for the states in this order, so the change between fighting and attacking has to come
  // round twice.
  for (auto* state : {"Idle_Fighting", "Fighting", "Attack_01", "Fighting", "Attack_01"}) {
    RunUntil([&] { return isIn(state); });
    // The hair has an animator of its own. It is read as soon as the body has reached the state,
    // so a hair that lags behind would show here.
    auto& hair = *CharacteAttachPoint::Of(*Figure()).HairRoot->Get<engine::Animator>();
    EXPECT_EQ(hair.Current().state, state + std::string("_Hair"));
  }
  Swipe({700, 700}, -300);
  EXPECT_TRUE(first.Lives()) << "less than half a page springs back";
  Swipe({700, 700}, -550);
  // Both halves are needed: the old figure goes when the page turns, and there may be a moment
  // without a figure before the next one has loaded.
  RunUntil([&] { return !first.Lives() && Figure(); });
  Tap({540, 700});
  Run(0.2);
  EXPECT_TRUE(isIn("Talk"));
}

TEST_F(HomeScreen, TheFigureDriftsWhereItsWeaponHasRoom) {
  constexpr int64_t withSign = 101001030, withBow = 101003020;
  // The greatest distance from the expected middle, to either side. The sign may stand from 431 to
  // 493 and the bow from 533 to 595. These ranges don't meet, so one common place for both weapons
  // would fail.
  constexpr float drift = 31;
  // With a single card in the short range list it is settled whose figure comes.
  UserData::Instance().UserDecks().At(1)->ShortRangeCardIds = {11};
  for (auto [card, x] : {std::pair{withSign, 462}, {withBow, 564}}) {
    // Changed before Enter, so that the scene is built with the new card.
    UserData::Instance().UserCards().At(11)->CharacterCardId = card;
    Enter();
    RunUntil(Figure);
    // Middle takes a reference to the figure, so the test must stop here if there is none.
    ASSERT_TRUE(Figure());
    // Looks once a second for nine seconds, since a drift may begin well and leave the range
    // later.
    for (int second = 0; second < 9; ++second) {
      Run(1);
      EXPECT_NEAR(Middle(*Figure()).x, x, drift) << card;
    }
    Shoot(std::to_string(card));
  }
}

TEST_F(HomeScreen, TheImageOverTheFigureStaysASecondAndFades) {
  auto& content = *Enter().homeCharacterContent;
  // The second round shows that the animation can start again after it has faded and switched off
  // its own object.
  for (int time = 0; time < 2; ++time) {
    content.PlayAnimation();
    // At 0.9 seconds the image is still fully opaque. The next run brings the time to 1.6 seconds,
    // by when the fade must be over and the object inactive.
    Run(0.9);
    EXPECT_TRUE(content.animation->Owner().IsActive());
    EXPECT_EQ(content.animation->GetColour().a, 1);
    Run(0.7);
    EXPECT_FALSE(content.animation->Owner().IsActive());
  }
}

TEST_F(HomeScreen, TheFlatVariantShowsTheIllustrationsOfOwnedDeckCards) {
  auto& characters = *Enter().homeCharacterContent;
  // The scene's usual content makes room, and the flat variant is put under the same parent.
  characters.Owner().SetActive(false);
  auto& flat = Instantiate<HomeCharacterController>("home/Illustrations", characters.Owner().Parent());
  auto card = UserData::Instance().UserCards().At(11);
  UserDeckInfo deck;
  // Card 999 is missing from the owned cards passed below and card 11 is among them, so one of the
  // two ids can become a page.
  deck.ShortRangeCardIds = {999}, deck.LongRangeCardIds = {11};
  flat.SetHomeCharacter({deck}, {card});
  // The page itself has to exist as soon as the characters are set, because it is dereferenced
  // here. Just its sprite may come later.
  auto shown = [&] {
    return flat.spinBox->contentParent->GetBelow<HomeCharacter>()->image->GetSprite() != nullptr;
  };
  RunUntil(shown);
  Shoot("flat");
  // With a single page the one after page 0 is page 0 again. A page for card 999 would make it 1.
  EXPECT_EQ(flat.spinBox->NextIndex(0), 0) << "a card that isn't owned has no page";
  // Null lists are valid input and clear the pages that stood there.
  flat.SetHomeCharacter(nullptr, nullptr);
  Run(0.1);
  EXPECT_EQ(flat.spinBox->contentParent->GetBelow<HomeCharacter>(), nullptr);
}

TEST_F(HomeScreen, TheDeveloperPageNamesStoryAndRoom) {
  std::string story;
  std::atomic<bool> hasJoined = false;
  // Takes the place of the story scene and keeps the name that the page hands over.
  Destinations::Register("Adv", [&](auto& name) { story = *name.template As<std::string>(); });
  local.services.On(IHeaderService::GetHeaderInfoAsync,
                    [header = Account::headerInfo](auto&) { return header; });
  local.hubs.Add<IMultiBattleHub>().On(IMultiBattleHub::JoinRoomAsync, [&](auto&, Text room, int64_t deck) {
    // Deck 0 is what the page sends when just a room name has been typed in.
    hasJoined = room == "room-7" && deck == 0;
    return Ref<RoomInfo>(RoomInfo{.RoomId = room});
  });
  auto& controls = *Enter().Owner().Get<DeveloperControls>();
  // The developer's part is hidden on entering and must be opened by the next call before its
  // buttons can be tapped.
  EXPECT_FALSE(Says("開発"));
  controls.ToChangePrefab(true);
  controls.advNameInput->SetText("prologue");
  controls.roomNameInput->SetText("room-7");
  Settle();
  TapCaption("再生");
  // The registered function refers to the local string, so it has to go before the test ends.
  Destinations::Register("Adv", nullptr);
  EXPECT_EQ(story, "prologue");
  // The scene "Room" belongs to a family that this test doesn't link.
  engine::Scenes::SetSource([](auto&) { return [] {}; });
  TapCaption("入室");
  RunUntil([] { return engine::Scenes::Current() == "Room"; });
  EXPECT_TRUE(hasJoined);
  EXPECT_TRUE(MultiBattleHubHandler::Instance->InRoom);
}

// Three skins are put on but two models are expected, because the sign and the umbrella both
// belong in the hand and one of them has to give way. The order of the models in the tree doesn't
// matter.
TEST_F(HomeScreen, TheFigureWearsItsCardsSkins) {
  constexpr int64_t sign = 100100306001, umbrella = 100200206001, cap = 100000004001;
  UserData::Instance().UserDecks().At(1)->ShortRangeCardIds = {11};
  UserData::Instance().UserCards().At(11)->SkinIds = {sign, cap, umbrella};
  Enter();
  // A figure can exist before it is shown, so its being active is waited for as well.
  RunUntil([] { return Figure() && Figure()->IsActive(); });
  Run(0.5);
  Shoot("dressed");
  std::vector<std::string> models;
  for (auto* attire : Figure()->GetAllBelow<engine::Attire>()) models.push_back(attire->Owner().Name());
  EXPECT_THAT(models, testing::UnorderedElementsAre("704", "602")) << "a hand holds one weapon";
}

TEST_F(HomeScreen, OpensWithoutAnythingToShow) {
  // Somebody else has played on this device, and had more decks.
  SaveDataUtility::GameSaveDatum.LastUseDeckIndex = 7;
  auto& header = *Account::headerInfo;
  // One more than the greatest amount that is written out. The billing stones then read
  // "9,999,999+", while the gold below has nine digits and is still shown in full.
  header.GemInfo->BalancePoint = 10'000'000;
  header.UserInfo->UserPropertyInfo->Gold = 999'999'999;
  // A fourth circle with its stamina, and a null before it in the list of circles. The null must
  // be passed over, and the fourth must not get a row.
  header.CircleStaminaInfoList.push_back(CircleStaminaInfo{.CircleId = 4});
  auto circles = Delivery::Circle::SubscribedCircles();
  circles.push_back(nullptr);
  circles.push_back(CircleInfo{.Id = 4, .Name = "四つ目"});
  Delivery::Circle::SetSubscribedCircles(circles);
  // Ordered before Enter, because entering is what asks for the badges.
  local.failures.Order("IBadgeService/GetBadgeInfo", {2, ""}, 1);

  auto& scene = Enter();
  RunUntil([] { return !Title().empty(); });
  EXPECT_EQ(Title(), "通信に失敗しました");
  PressOk();
  // A single press has to be enough: one failed call may not leave a second dialog behind.
  EXPECT_FALSE(DialogManager::Instance()->IsOpen());
  EXPECT_FALSE(scene.announcementBannerController->Owner().IsActive());
  EXPECT_EQ(scene.header->userBillingStone->GetText(), "9,999,999+");
  EXPECT_EQ(scene.header->userCurrency->GetText(), "999,999,999");
  for (auto& badge : {scene.missionBadge, scene.presentBadge, scene.communicationBadge}) {
    EXPECT_FALSE(badge->IsActive()) << "no answer means nothing new";
  }
  // The last deck stands in.
  RunUntil(Figure);
  // The save data outlives the test, so the index goes back to the first deck.
  SaveDataUtility::GameSaveDatum.LastUseDeckIndex = 0;

  Settle();
  TapCaption("アクセス");
  EXPECT_EQ(engine::Sight::FindTexts("猫と屋上").size(), 2u) << "on the screen and in the dialog";
  EXPECT_FALSE(Says("四つ目")) << "both have three rows";
}

TEST_F(HomeScreen, SomebodyOfTheFirstDeckStandsInForAnEmptyOne) {
  // Gives deck 2 a record without any cards. Index 1 below then points at it, as the index counts
  // from 0.
  UserData::Instance().UpdateUserDeck(UserDeckInfo{.Id = 2});
  SaveDataUtility::GameSaveDatum.LastUseDeckIndex = 1;
  Enter();
  SaveDataUtility::GameSaveDatum.LastUseDeckIndex = 0;
  RunUntil(Figure);
}

TEST_F(HomeScreen, EmptyCachesAreFilledForTheNextVisit) {
  auto& owned = UserData::Instance();
  // The card and the deck are taken out before Dispose empties the caches. The services then hand
  // the same records back.
  auto card = owned.UserCards().At(11);
  auto deck = owned.UserDecks().At(1);
  UserData::Dispose();
  local.services.On(ICardService::GetCardList, [card](auto&) { return List<Ref<UserCardInfo>>{card}; });
  local.services.On(ICardService::GetDeckList, [deck](auto&) { return List<Ref<UserDeckInfo>>{deck}; });
  Enter();
  RunUntil([&] { return owned.UserCards().size() && owned.UserDecks().size(); });
  // Filling the caches doesn't bring a figure to the visit that found them empty. The next Enter
  // does.
  EXPECT_FALSE(Figure());
  Enter();
  RunUntil(Figure);
  EXPECT_FALSE(Scene().homeCharacterContent->arrows->IsActive()) << "the deck's other card is not owned";
}

TEST_F(HomeScreen, ACardThatTheContentHasLostIsPassedOver) {
  // No content exists for card 5, so of the deck's two cards one is left, and a single page needs
  // no arrows.
  UserData::Instance().UserCards().At(11)->CharacterCardId = 5;
  Enter();
  RunUntil(Figure);
  EXPECT_FALSE(Scene().homeCharacterContent->arrows->IsActive()) << "the deck's other card stands alone";
}

TEST_F(HomeScreen, BadgesTellWhatIsNew) {
  using enum UserDirectMessageRelation;
  auto partner = [](const char* id, UserDirectMessageRelation relation) {
    return DirectMessageRelationInfo{.Relation = relation, .UserInfo = UserInfo{.Id = id}};
  };
  // Two of these eight may be asked about. "2x" and "" are no numbers, 22 has not accepted, the
  // second 21 is a repetition, and the null and the blank record name nobody. That leaves 21 and
  // 23.
  relations = {partner("21", Accept),       partner("2x", Accept), partner("", Accept),
               partner("22", Requested),    partner("21", Accept), nullptr,
               DirectMessageRelationInfo{}, partner("23", Accept)};
  // Nine is the greatest count written out, so 10 presents become "9+" and 9 missions stay "9". A
  // friend request shows as "!" without a number.
  badges = {.NewPresentCount = 10, .ClearedMissionCount = 9, .NewFriendRequestCount = 1};
  auto shown = [](HomeSceneController& scene) {
    return scene.missionBadge->badgeText->GetText() + " " + scene.presentBadge->badgeText->GetText() + " " +
           scene.communicationBadge->badgeText->GetText();
  };
  // The circle rows' replies may close the loading overlay before the badges have come.
  RunUntil([&, &scene = Enter()] { return shown(scene) == "9 9+ !"; });
  {
    // The services' handlers fill these lists, so they are read under the same lock.
    std::lock_guard lock(guard);
    EXPECT_THAT(partnersAsked, ElementsAre(21, 23));
    EXPECT_THAT(circlesAsked, ElementsAre(1, 2, 3));
  }
  local.failures.Order("IBadgeService/GetBadgeInfo", {2, ""}, 1);
  // What was known stays.
  RunUntil([&, &scene = Enter()] { return shown(scene) == "9 9+ !"; });
  // Dialogs left from the failure above would give Title() a text in the first round below.
  DialogManager::Instance()->AllClose();

  // So do the unread messages when nobody knows the partners.
  for (bool isAskedFor : {false, true}) {
    // The unasked round comes first, as a dialog opened by the other one would still be there. The
    // known count of 2 must outlast the server's 50 when the partners can't be fetched, while the
    // 3 presents still get through.
    UserData::Instance().UpdateBadgeInfo(BadgeInfo{.UnreadDirectMessageCount = 2});
    badges = {.NewPresentCount = 3, .UnreadDirectMessageCount = 50};
    local.failures.Order("IDirectMessageSettingService/GetDirectMessageRelationAsync", {2, ""}, 1);
    Finish(CommunicationNews::Count(isAskedFor));
    EXPECT_EQ(UserData::Instance().BadgeInfo()->UnreadDirectMessageCount, 2);
    EXPECT_EQ(UserData::Instance().BadgeInfo()->NewPresentCount, 3);
    EXPECT_EQ(Title(), isAskedFor ? "通信に失敗しました" : "");
  }
}

TEST_F(HomeScreen, TheHeaderShowsTheCircleThatWasOutLast) {
  auto& header = *Enter().header;
  // Both come from one reading of the clock, so the case with two equal times is a true tie.
  auto now = base::Clock::OffsetNow(), before = now + base::TimeSpan::FromHours(-1);
  // A circle that has been out beats one that has not, and the later time beats the earlier. On a
  // tie the circle further back wins, so two equal times give 3, and so do three empty ones.
  struct {
    std::vector<std::optional<base::DateTimeOffset>> lastUses;
    int64_t shown;
  } cases[] = {{{now, before, {}}, 1}, {{{}, now, now}, 3}, {{{}, {}, {}}, 3}, {{{}, before, {}}, 2}};
  for (auto& [lastUses, shown] : cases) {
    for (std::size_t i = 0; i < lastUses.size(); ++i) {
      Account::headerInfo->CircleStaminaInfoList[i]->LastUseStaminaAt = lastUses[i];
    }
    // Setup is given the user, yet it must read the circles' times afresh from the account's
    // header.
    header.Setup(Account::headerInfo->UserInfo);
    EXPECT_EQ(header.gauge->CurrentCircleId(), shown);
  }
}

TEST_F(HomeScreen, StaminaComesBackWhileItIsWatched) {
  auto& gauge = *Enter().header->gauge;
  // The points follow from the time left to a full 10, at two hours for each. With 5.5 hours left,
  // three points are missing and the next is 1.5 hours away, so 7 stays. With 1.5 hours left just
  // one is missing, so 9 is shown although the record says 7.
  struct {
    int32_t stamina;
    double hoursToFull;
    const char *points, *time;
  } cases[] = {{7, 5.5, "7", "01:2"}, {7, 1.5, "9", "01:2"}, {9, 0, "10", ""}, {10, -1, "10", ""}};
  for (auto& [stamina, hours, points, time] : cases) {
    auto& info = *Account::headerInfo->CircleStaminaInfoList.front();
    info.Stamina = stamina;
    info.FullRecoverAt = ServerClock::Now() + base::TimeSpan::FromHours(hours);
    gauge.StartTimer(1);
    // Long enough for the timer to move from 01:30:00 to 01:29:56 or so. Four characters are
    // compared, which leaves out the digits that still change.
    Run(3.2);
    EXPECT_EQ(gauge.staminaText->GetText(), points) << hours;
    EXPECT_EQ(gauge.timerText->GetText().substr(0, 4), time) << hours;
  }
}

TEST_F(HomeScreen, RecoveredStaminaShowsInTheCirclesRow) {
  auto& scene = Enter();
  auto& row = *scene.circleList->circleCells->Child(2)->Get<CircleCell>();
  // The new stamina and balance are in the account before either update, so what the header shows
  // depends on the update alone.
  Account::headerInfo->CircleStaminaInfoList[2]->Stamina = 120;
  Account::headerInfo->GemInfo->BalancePoint = 1200;
  // Paid with an item, the stamina is redrawn but the stones keep their old text. The new balance
  // of 1,200 appears once the resource is a gem.
  scene.header->UpdateStamina(3, {StaminaResourceInfo{.Resource = StaminaResource::Item}});
  EXPECT_EQ(row.gauge->staminaText->GetText(), "99+");
  EXPECT_EQ(scene.header->userBillingStone->GetText(), "1,250");
  scene.header->UpdateStamina(3, {StaminaResourceInfo{.Resource = StaminaResource::Gem}});
  EXPECT_EQ(scene.header->userBillingStone->GetText(), "1,200");
}

// The two gachas end one and two hours from now. After each hour the next one takes over with just
// under an hour left, so both rounds read "00:5" at the start. When the second has ended, the icon
// goes.
TEST_F(HomeScreen, ACircleCountsDownToTheEndOfEachShareGacha) {
  constexpr auto hour = base::TimeSpan::FromHours(1);
  auto now = ServerClock::Now();
  local.services.On(IGachaService::GetShareGachaInfoAsync, [=](auto&, int64_t) {
    return List<Ref<ShareGachaInfo>>{ShareGachaInfo{.Limit = now + hour},
                                     ShareGachaInfo{.Limit = now + hour + hour}};
  });
  auto& row = *Enter().circleList->circleCells->Child(0)->Get<CircleCell>();
  for (int passed = 0; passed < 2; ++passed) {
    Run(1.2);
    EXPECT_TRUE(row.shareGachaIcon->IsActive());
    EXPECT_EQ(row.shareGachaLimitTime->GetText().substr(0, 4), "00:5");
    base::Clock::Advance(hour);
  }
  Run(1.2);
  EXPECT_FALSE(row.shareGachaIcon->IsActive());
}

TEST_F(HomeScreen, APurchaseFromTheHeaderShowsAtOnce) {
  // Plays the shop: it writes the purchase into the account and then calls the function it was
  // given. In the other order the header would redraw the old balance.
  Destinations::Register("ShopDialog", [](const base::Any& bought) {
    Account::headerInfo->GemInfo->BalancePoint = 2000;
    // Half a day more than the 30 that are shown, so the time that passes during the test can't
    // turn the text into 29. The jump of 31 days below then goes past the end.
    Account::headerInfo->UserInfo->VipLimit = base::Clock::OffsetNow() + base::TimeSpan::FromDays(30.5);
    (*bought.As<std::function<void()>>())();
  });
  auto& scene = Enter();
  TapObject("Billing");
  EXPECT_EQ(scene.header->userBillingStone->GetText(), "2,000");
  auto& membership = *scene.vipButton->limitText;
  EXPECT_THAT(membership.GetText().Str(), testing::HasSubstr("30日"));
  base::Clock::Advance(base::TimeSpan::FromDays(31));
  Run(0.1);
  EXPECT_FALSE(membership.IsActive()) << "its end is seen, too";
  Destinations::Register("ShopDialog", nullptr);
}

}
