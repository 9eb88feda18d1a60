// What opens over the home screen, and where its banners lead.

#include "client/Common/Bars/AccountTasks.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Ui/Overlays/CommonCanvasManager.h"
#include "client/Ui/Overlays/ToasterManager.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "core/Shared/Services/UserService.h"
#include "engine/Draw/Device.h"
#include "tests/client/Scenes/Home/HomeScreen.h"

namespace Vorn {

using namespace VORN;

namespace {

struct HomeDialogs : HomeScreen {
  using Honors = List<Ref<UserHonorInfo>>;

  void SetUp() override {
    HomeScreen::SetUp();
    local.services.On(IUserService::GetUserHonorList, [this](auto&) {
      std::lock_guard lock(guard);
      return honors;
    });
    local.services.On(IUserService::UpdateUserHonorId, [this](auto&, int64_t honorId) {
      std::lock_guard lock(guard);
      honorsWorn.push_back(honorId);
      return Ref<UserInfo>(UserInfo{.HonorId = honorId});
    });
  }
  void Own(std::initializer_list<int64_t> honorIds) {
    std::lock_guard lock(guard);
    honors = Honors::Empty();
    for (int64_t id : honorIds) honors.push_back(UserHonorInfo{.Id = 100 + id, .HonorId = id});
    UserData::Instance().UpdateUserHonors(honors);
  }
  static void Pick(int cell) { TapObject("Cell(Clone)", cell); }
  std::vector<int64_t> Worn() {
    std::lock_guard lock(guard);
    return honorsWorn;
  }

  static AnnouncementBannerInfo Site(const char* address) {
    return {.ImageId = "thunder", .MoveType = BannerMoveType::WebSite, .Move = address};
  }
  static List<Ref<RewardInfo>> Rewards() {
    using enum RewardContentType;
    auto* card = MasterDataCollection::FindCharacterCard(101001010);
    return {RewardInfo{Gem, 0, 300},
            RewardInfo{Gold, 0, 2'000'000'000},
            nullptr,
            RewardInfo{Item, 2301001, 5},
            RewardInfo{VIP, 0, 30},
            RewardInfo{CharacterCard, card->uniqueCardId, 1},
            RewardInfo{Skin, MasterDataCollection::skinMaster.All().begin()->id, 2},
            RewardInfo{GachaGem, 0, 1500},
            RewardInfo{Item, 2401001, 3}};
  }

  // No text is larger than its frame, and none leaves the screen sideways.
  static void Look(const std::string& name) {
    Shoot(name);
    for (auto* label : engine::Sight::Labels()) {
      // Lines are spaced wider than their letters are high.
      engine::Vec2 room = label->Owner().Size() + engine::Vec2(1, label->FontSize() * 0.4f);
      auto place = engine::Canvas::Of(label->Owner())->ToScreen(label->Owner());
      bool fits = label->Layout().Size().x <= room.x && label->Layout().Size().y <= room.y;
      bool isOnScreen = place.low.x >= 0 && place.high.x <= Window().Size().x;
      EXPECT_TRUE(fits && isOnScreen) << name << ": " << label->GetText();
    }
  }

  Honors honors;
  std::vector<int64_t> honorsWorn;
};

}

TEST_F(HomeDialogs, TheSeasonsRewardsWaitBehindThePoster) {
  Enter(std::make_shared<HomeBridgeDatum>(BannerInfo{.InterstitialBanner = Site("https://example.com/a")},
                                          Rewards()));
  TapCaption("サイトへ");
  EXPECT_EQ(engine::Device::LastAddress(), "https://example.com/a");
  ASSERT_EQ(Title(), "シーズン報酬");
  std::vector<std::string> quantities;
  for (auto* tile : DialogManager::Instance()->Owner().GetAllBelow<MultiIcon>()) {
    EXPECT_TRUE(tile->ShownIcon()->image->GetSprite()) << tile->ShownIcon()->quantity->GetText();
    quantities.push_back(tile->ShownIcon()->quantity->GetText());
  }
  EXPECT_THAT(quantities, testing::ElementsAre("300", "2000000000", "5", "1", "2", "1500", "3"));
  TapCaption("戻る");
  EXPECT_FALSE(DialogManager::Instance()->IsOpen());
}

TEST_F(HomeDialogs, TheDownloadIsOfferedOnlyAfterAnInterruptedPurchase) {
  FrameHooks::PurchaseEvents events;
  auto before = std::exchange(FrameHooks::Get().Purchases,
                              {[] { return true; }, [&](auto wanted) { events = std::move(wanted); }});
  keepsOffer = true;
  Enter();
  EXPECT_EQ(Title(), "購入復元");
  PressOk();
  FrameHooks::Get().Purchases = before;
  ASSERT_EQ(Title(), "") << "the store is still at work";
  events.Complete();
  PressOk();
  EXPECT_EQ(Title(), "アセットダウンロード");
}

TEST_F(HomeDialogs, ThePostersButtonSaysWhatItDoes) {
  int notices = 0;
  auto enter = [&](const char* move) {
    Enter(Advertising({.InterstitialBanner = AnnouncementBannerInfo{.ImageId = "thunder", .Move = move}}));
  };
  auto expectButton = [&](const char* move, const char* caption) {
    enter(move);
    EXPECT_EQ(DialogManager::Instance()->Owner().GetBelow<engine::Label>()->GetText(), caption) << move;
    TapObject("Go");
    EXPECT_FALSE(DialogManager::Instance()->IsOpen()) << move;
  };
  expectButton("ScenarioList", "へ");
  Destinations::Register("Oshirase", [&](auto&) { ++notices; });
  expectButton("Oshirase", "お知らせへ");
  Destinations::Register("Oshirase", nullptr);
  EXPECT_EQ(notices, 1);

  Account::headerInfo->UserInfo->UserKind = UserKind::Tutee;
  // Between two lessons, so that no guide covers the screen.
  Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress = 5;
  enter("Gacha");
  EXPECT_FALSE(DialogManager::Instance()->IsOpen()) << "a beginner has lessons instead";
  TapCaption("アクセス");
  EXPECT_FALSE(DialogManager::Instance()->IsOpen());
}

TEST_F(HomeDialogs, BannersOpenWebPagesAndNothingElse) {
  Enter(Advertising(
      {.AnnouncementBannerList = {nullptr, Site("https://example.com/1"), Site("file:///etc/passwd"), nullptr,
                                  Site("http://example.com/3")}}));
  auto tap = [] {
    TapObject("Page(Clone)", 2);
    return engine::Device::LastAddress();
  };
  EXPECT_EQ(engine::Sight::FindObjects("Dot(Clone)").size(), 3u);
  EXPECT_EQ(tap(), "https://example.com/1");
  Swipe({1000, 1490}, -400);
  EXPECT_EQ(tap(), "https://example.com/1");
  // The third comes by itself.
  Run(5.5);
  EXPECT_EQ(tap(), "http://example.com/3");
  TapObject("Dot(Clone)");
  Run(0.3);
  EXPECT_EQ(tap(), "https://example.com/1");

  auto& scene =
      Enter(Advertising({.AnnouncementBannerList = List<Ref<AnnouncementBannerInfo>>{nullptr, nullptr}}));
  EXPECT_FALSE(scene.announcementBannerController->IsActive());
}

TEST_F(HomeDialogs, ATabWithoutNoticesSaysSo) {
  local.services.On(IOshiraseService::GetOshirasesAsync, [](auto&, int32_t) {
    return List<Ref<OshiraseInfo>>{OshiraseInfo{.Title = "不通のお詫び", .Kind = 2}};
  });
  Enter();
  TapCaption("お知らせ");
  RunUntil([] { return Title() == "お知らせ"; });
  Settle();
  EXPECT_TRUE(Says("お知らせはありません"));
  Look("no-notices");
  TapCaption("不具合");
  EXPECT_TRUE(Says("不通のお詫び") && !Says("お知らせはありません"));
}

TEST_F(HomeDialogs, AnHonorIsPickedAndWorn) {
  Own({1, 3, 6});
  honors.push_back(nullptr);
  Account::headerInfo->UserInfo->HonorId = 3;
  Enter();
  TapCaption("メニュー");
  TapCaption("称号");
  EXPECT_TRUE(Says("ボスを10体倒す"));
  TapCaption("変更する");
  EXPECT_EQ(Title(), "メニュー") << "nothing was picked";

  TapCaption("称号");
  Pick(1);
  Pick(3);
  EXPECT_TRUE(Says("シーズンで50回勝利する") && !Says("入局する"));
  local.failures.Order("IUserService/UpdateUserHonorId", {2, ""}, 1);
  TapCaption("変更する");
  EXPECT_EQ(Account::headerInfo->UserInfo->HonorId, 3);
  TapCaption("OK");

  TapCaption("称号");
  Pick(3);
  TapCaption("変更する");
  EXPECT_EQ(Seen(), ": 称号を設定しました");
  EXPECT_THAT(Worn(), testing::ElementsAre(6));
  TapCaption("OK");
  EXPECT_EQ(Title(), "称号");
  EXPECT_TRUE(Says("シーズンで50回勝利する") && !Says("ボスを10体倒す"));
}

TEST_F(HomeDialogs, AccountTasksLeadBackToTheMenu) {
  auto& scene = Enter();
  auto& tasks = *scene.Owner().Get<AccountTasks>();
  auto expect = [](const std::string& answer) {
    RunUntil([] { return !Title().empty(); });
    Settle();
    EXPECT_EQ(Seen(), "情報: " + answer);
    TapCaption("OK");
    EXPECT_EQ(Title(), "メニュー") << answer;
    DialogManager::Instance()->AllClose();
  };
  struct {
    const char *password, *answer;
  } passwords[] = {{"abcdefg", "文字数が短いです。\n"},
                   {"abcdefgh", "設定しました。"},
                   {"0123456789abcde", "設定しました。"},
                   {"0123456789abcdef", "文字数が長すぎます。\n"},
                   {"abcdefg!", "不正な文字が使用されています。\n"},
                   {"", "不正な文字が使用されています。\n"}};
  for (auto& [password, answer] : passwords) {
    tasks.UpdatePassword(password);
    expect(answer);
  }
  const std::string again = "\nもう一度入力してください。\n";
  for (auto id : {"12", "99999999999999999999999"}) {
    tasks.ActionAccountDeletePasswordIssue(id);
    expect("ユーザーIDが間違っています。" + again);
  }
  tasks.ActionAccountDeletePasswordIssue("-7");
  expect("不正な文字が使用されています。" + again);

  // The menu of other screens' headers.
  scene.header->ToMenu();
  Settle();
  TapCaption("引継ぎコード設定");
  TapObject("Password");
  Window().Push({.kind = Kind::Text, .text = "abcdefgh"});
  Run(0.1);
  TapCaption("設定する");
  expect("設定しました。");
}

TEST_F(HomeDialogs, NoCaptionOfTheDownloadOfferIsBroken) {
  keepsOffer = true;
  Enter();
  ASSERT_EQ(Title(), "アセットダウンロード");
  Look("offer");
  auto& lines =
      DialogManager::Instance()->Owner().GetBelow<TextDialogContent>()->contentText->Layout().Lines();
  ASSERT_EQ(lines.size(), 5u);
  EXPECT_GE(lines[3].size, 36) << "the size is what the player decides by";
}

TEST_F(HomeDialogs, NoCaptionIsCutOfANewPlayer) {
  Account::headerInfo->CircleStaminaInfoList.clear();
  Account::headerInfo->UserInfo->VipLimit.reset();
  Delivery::Circle::SetSubscribedCircles({});
  Enter();
  RunUntil([] { return Scene().homeCharacterContent->modelRoot->Child(0); });
  Look("new-home");
  TapObject("NoCircle");
  EXPECT_EQ(Seen(), "情報: 所属しているサークルがありません");
  TapCaption("OK");
  TapCaption("VIP");
  Look("vip");
  TapCaption("戻る");
  TapCaption("アクセス");
  Look("new-access");
  TapCaption("閉じる");
  TapCaption("メニュー");
  TapCaption("称号");
  EXPECT_TRUE(Says("称号を持っていません"));
  Look("new-honors");
}

TEST_F(HomeDialogs, NoCaptionIsCutOfAPlayerWithEverything) {
  auto& header = *Account::headerInfo;
  auto& user = *header.UserInfo;
  user.Name = "終電を見送る会の会長さん";
  user.UserKind = UserKind::Official;
  user.HonorId = 6;
  user.VipLimit = base::Clock::OffsetNow() + base::TimeSpan::FromDays(3650);
  *user.UserPropertyInfo = {.Rank = 9999, .Gold = 1'000'000'000, .GachaGem = 10'000'000};
  *header.GemInfo = {.BalancePoint = 10'000'000};
  header.GemInfo->BalanceFreePoint = header.GemInfo->BalancePaidPoint = 2'000'000'000;
  header.CircleStaminaInfoList[1]->Stamina = 100;
  Delivery::Circle::SubscribedCircles()[0]->Name = "夜明けまで見回る港町の自警団";
  badges = {.NewPresentCount = 10, .ClearedMissionCount = 3, .NewFriendRequestCount = 1};
  Own({1, 2, 3, 4, 5, 6});
  // The poster's button leads nowhere, so that home stays.
  Destinations::Register("Oshirase", [](auto&) {});
  BannerInfo banners{.InterstitialBanner = AnnouncementBannerInfo{.ImageId = "thunder", .Move = "Oshirase"}};
  for (auto name : {"moth", "always", "thunder"}) {
    banners.AnnouncementBannerList.push_back(AnnouncementBannerInfo{.ImageId = name, .Move = "Gacha"});
  }
  CommonCanvasManager::Initialize();
  ToolTipCanvasManager::Initialize();

  Enter(std::make_shared<HomeBridgeDatum>(banners, Rewards()));
  RunUntil([] { return Scene().homeCharacterContent->modelRoot->Child(0); });
  Look("poster");
  TapObject("Go");
  Look("season");
  TapCaption("戻る");
  Look("home");
  TapCaption("アクセス");
  Look("access");
  TapCaption("閉じる");
  TapCaption("メニュー");
  Look("menu");
  for (auto* entry : {"称号", "サウンド設定", "ヘルプ", "引継ぎコード設定", "煌貨内訳", "お問い合わせ",
                      "関連サイト", "利用規約", "アカウント削除"}) {
    TapCaption(entry);
    ASSERT_EQ(Title(), entry);
    if (Title() == "称号") Pick(5);
    Look(entry);
    PressOk();
    Settle();
  }
  TapCaption("閉じる");

  auto& toast = ToasterItem::Create();
  toast.SetText("夜明けまで見回る港町の自警団の終電を見送る<b>会長さんから、救援の知らせが届きました");
  ToasterManager::Instance()->AddToaster(toast, false);
  ToolTipCanvasManager::Open("とても長い名前の特級夜勤ドリンク",
                             "スタミナが1回復する。ほんのり生姜の味。冷やして飲むと、もっとおいしい。",
                             Window().Size().x - 40, Window().Size().y / 2);
  Run(0.7);
  Look("toast-and-tooltip");
}

}
