#include "client/Common/Menu/AccountTasks.h"
#include "client/Common/Menu/MenuDialogContent.h"
#include "core/State/SaveDataUtility.h"
#include "tests/client/Scenes/Home/HomeScreen.h"

namespace Vorn {

namespace {

base::Text OpenText() {
  auto dialog = DialogManager::Instance()->CurrentDialog;
  return dialog.Lives() ? dialog->Content->Owner().GetBelow<engine::Label>()->GetText() : base::Text();
}

}

TEST_F(HomeScreen, ShowsWhoThePlayerIs) {
  VORN::BannerInfo banners;
  for (auto name : {"moth", "always", "thunder"}) {
    banners.AnnouncementBannerList.push_back(VORN::AnnouncementBannerInfo{.ImageId = name, .Move = "Gacha"});
  }
  auto& scene = Enter(std::make_shared<HomeBridgeDatum>(banners, nullptr));
  auto& figure = scene.homeCharacterContent->modelRoot;
  ASSERT_TRUE(Until([&] { return figure->Child(0) != nullptr; }));
  Run(1);
  Shoot("home");
  EXPECT_EQ(scene.header->userName->GetText(), "ミナト");
  EXPECT_EQ(scene.header->userGachaStone->GetText(), "3,400");
  EXPECT_EQ(scene.header->circleName->GetText(), "夜明けの見回り隊") << "the one that was out last";
  EXPECT_TRUE(scene.announcementBannerController->Owner().IsActive());

  // Somebody else comes when the page turns; a tap makes them talk.
  engine::Handle<engine::Object> first = figure->Child(0);
  Finger(Kind::TouchDown, {700, 700});
  for (float x = 650; x >= 150; x -= 50) Finger(Kind::TouchMove, {x, 700});
  Finger(Kind::TouchUp, {150, 700});
  ASSERT_TRUE(Until([&] { return !first.Lives() && figure->Child(0); }));
  Tap({540, 700});
  Run(0.2);
  EXPECT_TRUE(figure->Child(0)->Get<engine::Animator>()->IsIn("Talk"));
}

TEST_F(HomeScreen, OpensWithoutAnythingToShow) {
  // Somebody else has played on this device, and had more decks.
  SaveDataUtility::GameSaveDatum.LastUseDeckIndex = 7;
  auto& header = *Account::headerInfo;
  header.GemInfo->BalancePoint = 10'000'000;
  header.UserInfo->UserPropertyInfo->Gold = 999'999'999;
  header.CircleStaminaInfoList.push_back(VORN::CircleStaminaInfo{.CircleId = 4});
  auto circles = Delivery::Circle::SubscribedCircles();
  circles.push_back(VORN::CircleInfo{.Id = 4, .Name = "四つ目"});
  Delivery::Circle::SetSubscribedCircles(circles);

  auto& scene = Enter();
  EXPECT_FALSE(scene.announcementBannerController->Owner().IsActive());
  EXPECT_EQ(scene.header->userBillingStone->GetText(), "9,999,999+");
  EXPECT_EQ(scene.header->userCurrency->GetText(), "999,999,999");
  EXPECT_TRUE(Until([&] { return scene.homeCharacterContent->modelRoot->Child(0) != nullptr; }))
      << "the last deck stands in";
  EXPECT_FALSE(scene.missionBadge->IsActive()) << "no answer means nothing new";
  SaveDataUtility::GameSaveDatum.LastUseDeckIndex = 0;
}

TEST_F(HomeScreen, AccountTasksLeadBackToTheMenu) {
  auto& tasks = *Enter().header->Owner().Get<AccountTasks>();
  struct {
    const char *password, *answer;
  } passwords[] = {{"abcdefg", "文字数が短いです。\n"},
                   {"0123456789abcdef", "文字数が長すぎます。\n"},
                   {"abcdefg!", "不正な文字が使用されています。\n"},
                   {"", "不正な文字が使用されています。\n"}};
  for (auto& [password, answer] : passwords) {
    tasks.UpdatePassword(password);
    EXPECT_EQ(OpenText(), answer) << password;
    DialogManager::Instance()->OnCloseCurrentDialog();
    EXPECT_TRUE(DialogManager::Instance()->CurrentDialog->Content->Owner().Get<MenuDialogContent>())
        << password;
    DialogManager::Instance()->AllClose();
  }
  for (auto id : {"12", "99999999999999999999999", "-7"}) {
    tasks.ActionAccountDeletePasswordIssue(id);
    EXPECT_NE(OpenText().find("もう一度入力してください。"), std::string::npos) << id;
    DialogManager::Instance()->AllClose();
  }
}

TEST_F(HomeScreen, StaminaComesBackWhileItIsWatched) {
  auto& gauge = *Enter().header->gauge;
  struct {
    int32_t stamina;
    double hoursToFull;
    const char *points, *time;
  } cases[] = {{7, 5.5, "7", "01:2"}, {7, 1.5, "9", "01:2"}, {9, 0, "10", ""}, {10, -1, "10", ""}};
  for (auto& [stamina, hours, points, time] : cases) {
    auto& info = *Account::headerInfo->CircleStaminaInfoList.front();
    info.Stamina = stamina;
    info.FullRecoverAt = base::Clock::OffsetNow() + base::TimeSpan::FromHours(hours);
    gauge.StartTimer(1);
    Run(3.2);
    EXPECT_EQ(gauge.staminaText->GetText(), points) << hours;
    EXPECT_EQ(gauge.timerText->GetText().substr(0, 4), time) << hours;
  }
}

}
