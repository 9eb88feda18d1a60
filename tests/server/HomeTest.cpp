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

TEST_F(HomeCalls, EachDayBringsItsGiftOnce) {
  auto from = base::DateTime(2026, 1, 1), until = base::DateTime(2026, 12, 31);
  Fill(server::ServerTables::loginBonus,
       {{.id = 1, .titleAsset = "daily", .rewardGroupId = 1, .startAt = from, .endAt = until}});
  Fill(server::ServerTables::beginnerLoginBonus,
       {{.id = 1, .rewardGroupId = 2, .startAt = from, .endAt = until}});
  Fill(server::ServerTables::specialLoginBonus, {{.id = 1, .rewardGroupId = 2, .startAt = until}});
  Fill(server::ServerTables::loginBonusReward,
       {{.id = 1, .rewardGroupId = 1, .dayCount = 1, .content1Type = "Gold", .content1Quantity = 10},
        {.id = 2,
         .rewardGroupId = 1,
         .dayCount = 2,
         .content1Type = "Item",
         .content1Id = SmallWorld::Core,
         .content1Quantity = 2},
        {.id = 3, .rewardGroupId = 2, .dayCount = 1, .content1Type = "Gold", .content1Quantity = 1}});
  server::Calendar calendar("");
  server::LoginBonuses bonuses(local.database, local.possessions, calendar);
  // "-" is still to come, "!" was received now, "x" before.
  auto open = [&] {
    std::string seen;
    for (auto& bonus : bonuses.Open(userId)) {
      for (auto& day : bonus->RewardGroups) seen += "-!x"[int(day->Status)];
      seen += ' ';
    }
    return seen;
  };
  auto gold = [&] { return local.players.Get(userId).Info->UserPropertyInfo->Gold; };
  EXPECT_EQ(open(), "!- ! ");
  EXPECT_EQ(gold(), 111);
  EXPECT_EQ(open(), "x- x ");
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(open(), "x- x ") << "still the same day";
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(open(), "x! ") << "midnight: the beginners' sheet is done";
  EXPECT_EQ(local.possessions.Get(userId).QuantityOf(SmallWorld::Core), 2);
  Clock::Advance(TimeSpan::FromDays(3));
  EXPECT_EQ(open(), "!- ") << "begins anew";
  EXPECT_EQ(gold(), 121);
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
