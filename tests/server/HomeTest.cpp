#include <gmock/gmock.h>

#include "base/Clock.h"
#include "server/Content/ServerTables.h"
#include "server/LoginBonus/LoginBonuses.h"
#include "server/News/Banners.h"
#include "tests/server/SmallWorld.h"

using namespace Vorn;
using namespace VORN;
using base::Clock;
using base::TimeSpan;

namespace {

// What the home screen and the way there ask for, on a calendar that is turned by hand.
struct HomeCalls : testing::Test {
  WorldServer local;
  int64_t userId = 0;

  HomeCalls() {
    // Ten in the evening in Japan.
    Clock::SetUtcNow(base::DateTime(2026, 4, 1, 13, 0, 0, base::DateTimeKind::Utc));
    local.Listen();
    local.Login("misaki");
    userId = *local.players.FindByName("misaki");
  }
};

// Sheets of two days, a beginner's of one, and an event that begins at noon of April 4 in Japan, for the
// first time in March. A day brings 10 coins, the second of the daily sheet an item.
struct Bonuses : HomeCalls {
  server::Calendar calendar{"EventLoginBonus 1 | 7 days"};
  server::LoginBonuses bonuses{local.database, local.possessions, calendar};

  Bonuses() {
    auto from = base::DateTime(2026, 1, 1), until = base::DateTime(2026, 12, 31);
    Fill(server::ServerTables::loginBonus,
         {{.id = 1, .titleAsset = "daily", .rewardGroupId = 1, .startAt = from, .endAt = until}});
    Fill(server::ServerTables::beginnerLoginBonus,
         {{.id = 1, .rewardGroupId = 2, .startAt = from, .endAt = until}});
    Fill(server::ServerTables::specialLoginBonus, {{.id = 1, .rewardGroupId = 2, .startAt = until}});
    Fill(server::ServerTables::eventLoginBonus, {{.id = 2, .rewardGroupId = 2, .startAt = until}});
    Fill(server::ServerTables::loginBonusReward,
         {{.id = 1, .rewardGroupId = 1, .dayCount = 1, .content1Type = "Gold", .content1Quantity = 10},
          {.id = 2,
           .rewardGroupId = 1,
           .dayCount = 2,
           .content1Type = "Item",
           .content1Id = SmallWorld::Core,
           .content1Quantity = 2},
          {.id = 3, .rewardGroupId = 2, .dayCount = 1, .content1Type = "Gold", .content1Quantity = 1}});
  }
  // "-" is still to come, "!" was received now, "x" before.
  std::string Open() {
    std::string seen;
    for (auto& bonus : bonuses.Open(userId)) {
      for (auto& day : bonus->RewardGroups) seen += "-!x"[int(day->Status)];
      seen += ' ';
    }
    return seen;
  }
  std::string OpenAndGoHome() {
    auto seen = Open();
    bonuses.ComeHome(userId);
    return seen;
  }
  int64_t Gold() { return local.players.Get(userId).Info->UserPropertyInfo->Gold; }
};

TEST_F(Bonuses, EachDayBringsItsGiftOnce) {
  EXPECT_EQ(Open(), "!- ! ");
  EXPECT_EQ(Gold(), 111);
  EXPECT_EQ(OpenAndGoHome(), "!- ! ") << "the answer may have been lost";
  EXPECT_EQ(Gold(), 111);
  EXPECT_EQ(Open(), "x- x ");
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(Open(), "x- x ") << "still the same day";
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(OpenAndGoHome(), "x! ") << "midnight: the beginners' sheet is done";
  EXPECT_EQ(local.possessions.Get(userId).QuantityOf(SmallWorld::Core), 2);
  Clock::Advance(TimeSpan::FromDays(3));
  EXPECT_EQ(Open(), "!- ") << "begins anew";
  EXPECT_EQ(Gold(), 121);
}

TEST_F(Bonuses, AClockThatWasAheadCostsNoDay) {
  auto now = Clock::UtcNow();
  Clock::SetUtcNow(now + TimeSpan::FromDays(200));
  EXPECT_EQ(OpenAndGoHome(), "!- ! ");
  Clock::SetUtcNow(now);
  EXPECT_EQ(OpenAndGoHome(), "x! ");
  Clock::Advance(TimeSpan::FromDays(1));
  EXPECT_EQ(OpenAndGoHome(), "!- ");
}

TEST_F(Bonuses, ATermThatBeginsAtNoonBeginsWithItsFirstDay) {
  Fill(server::ServerTables::eventLoginBonus,
       {{.id = 1,
         .rewardGroupId = 1,
         .startAt = base::DateTime(2026, 3, 28, 3, 0, 0, base::DateTimeKind::Utc),
         .endAt = base::DateTime(2026, 4, 4, 2, 59, 0, base::DateTimeKind::Utc)}});
  Clock::SetUtcNow(base::DateTime(2026, 4, 4, 0, 0, 0, base::DateTimeKind::Utc));
  EXPECT_EQ(OpenAndGoHome(), "!- ! !- ") << "the last morning of the term before";
  Clock::Advance(TimeSpan::FromHours(4));
  EXPECT_EQ(OpenAndGoHome(), "x- x !- ");
  Clock::Advance(TimeSpan::FromDays(1));
  EXPECT_EQ(OpenAndGoHome(), "x! x! ");
}

TEST_F(Bonuses, EachDayIsOneLoginAlsoWithoutSheets) {
  server::Deeds deeds;
  int logins = 0;
  deeds.Listen([&](int64_t, server::Deed, int64_t) { ++logins; });
  server::LoginBonuses counted{local.database, local.possessions, calendar, &deeds};
  for (int day = 1; day <= 2; ++day) {
    // A new player's way home leads past no sheet.
    for (int time = 0; time < 2; ++time) counted.ComeHome(userId);
    counted.Open(userId);
    EXPECT_EQ(logins, day);
    Clock::Advance(TimeSpan::FromDays(1));
  }
}

TEST_F(HomeCalls, StaminaComesBackOneByOne) {
  local.circles.Welcome(userId);
  local.circles.Welcome(userId);
  auto stamina = [&] { return local.circles.StaminaOf(userId)[0]->Stamina; };
  ASSERT_EQ(local.circles.JoinedBy(userId).size(), 1u);
  EXPECT_EQ(stamina(), 10);
  local.circles.SpendStamina(1, userId, 3);
  EXPECT_EQ(stamina(), 7);
  Clock::Advance(TimeSpan::FromHours(2));
  EXPECT_EQ(stamina(), 8);
  EXPECT_THROW(local.circles.SpendStamina(1, userId, 9), server::Refusal);
  Clock::Advance(TimeSpan::FromHours(5));
  EXPECT_EQ(stamina(), 10);
}

TEST_F(HomeCalls, OneBannerOpensByItselfOnceADay) {
  server::Calendar calendar("");
  server::Banners banners(local.database, calendar);
  banners.Read("# all\ncarousel | first | Gacha | |\ncarousel | web | https://example.com/ | |\n"
               "carousel | thunder | Gacha | | Gacha 99\ninterstitial | moth | Shop | Daily |\n");
  EXPECT_FALSE(banners.For(userId).InterstitialBanner) << "not on the first day";
  Clock::Advance(TimeSpan::FromDays(1));
  auto shown = banners.For(userId);
  ASSERT_EQ(shown.AnnouncementBannerList.size(), 2u) << "there is no gacha 99 to advertise";
  EXPECT_EQ(shown.AnnouncementBannerList[1]->MoveType, BannerMoveType::WebSite);
  EXPECT_EQ(shown.InterstitialBanner->Value, "Daily");
  EXPECT_FALSE(banners.For(userId).InterstitialBanner);
  Clock::Advance(TimeSpan::FromDays(1));
  EXPECT_TRUE(banners.For(userId).InterstitialBanner);
  for (auto* line : {"carousel | first", "wall | first | Gacha | |", "carousel | first | Gacha | | Moon 1"})
    EXPECT_THROW(banners.Read(line), std::invalid_argument) << line;
}

}
