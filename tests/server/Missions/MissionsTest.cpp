#include <gmock/gmock.h>

#include "base/Clock.h"
#include "base/Format.h"
#include "server/Content/ServerTables.h"
#include "server/Missions/Missions.h"
#include "server/News/Notices.h"
#include "tests/server/Subjects.h"

namespace server {
void RegisterMissions(World& world);
}

using namespace VORN;
using base::Clock, base::DateTime, server::Deed;

namespace {

DateTime May(int day, int hour) { return DateTime(2026, 5, day, hour, 0, 0, base::DateTimeKind::Utc); }

// Every mission pays as many coins as its id says. It is 23:00 on May 13 in Japan.
struct MissionBook : testing::Test, Subjects {
  enum : int64_t { Beginner = 1, Daily, Monthly, Season, Event, AllDaily };

  MissionBook() {
    Clock::SetUtcNow(May(13, 14));
    auto group = [](int64_t id, const char* kind, DateTime end = DateTime(2099, 1, 1)) {
      return MissionGroupObzekt::Obzekt{id, kind, true, May(1, 0), end};
    };
    Vorn::Fill(server::ServerTables::missionGroup,
               {group(Beginner, "Beginner"), group(Daily, "Daily"), group(Monthly, "Monthly"),
                group(Season, "Season"), group(Event, "Event", May(20, 0))});
    auto draws = [](int64_t id) { return MissionObzekt::Obzekt{id, id, "", "Draw", "", 3, "Gold", 0, id}; };
    Vorn::Fill(server::ServerTables::mission,
               {draws(Beginner),
                draws(Daily),
                draws(Monthly),
                draws(Season),
                draws(Event),
                {AllDaily, Daily, "", "MissionClear", "Daily", 1, "Gold", 0, AllDaily}});
    Vorn::Fill(Vorn::MasterDataCollection::seasonMaster,
               {{.id = 1, .startAt = May(1, 0), .endAt = May(16, 0)},
                {.id = 2, .startAt = May(16, 0), .endAt = DateTime(2099, 1, 1)}});
    world.Add<server::Calendar>(std::string_view("MissionGroup 5 | 2 months"));
    server::RegisterMissions(world);
    AddPlayer(1, "");
  }
  void Do(Deed deed, int64_t count) { world.Get<server::Deeds>().Report(1, deed, count); }
  std::vector<int64_t> Values() {
    std::vector<int64_t> values;
    auto list = Call(1, IMissionService::GetMissionInfoListsAsync);
    for (auto& mission : list->Missions) values.push_back(mission->CurrentValue);
    return values;
  }
  int64_t Gold() { return world.Get<server::Players>().Get(1).Info->UserPropertyInfo->Gold; }
  int32_t Badge() { return world.Get<server::Missions>().CountReceivable(1); }
};

using testing::ElementsAre;

TEST_F(MissionBook, CountsItsDeedUpToTheTargetAndBeginsAnewWithItsPeriod) {
  Do(Deed::Buy, 1);
  Do(Deed::Draw, 1);
  EXPECT_THAT(Values(), ElementsAre(1, 1, 1, 1, 1, 0));
  Do(Deed::Draw, 10);
  EXPECT_THAT(Values(), ElementsAre(3, 3, 3, 3, 3, 1));
  Clock::SetUtcNow(May(13, 15));
  EXPECT_THAT(Values(), ElementsAre(3, 0, 3, 3, 3, 0)) << "midnight in Japan";
  Clock::SetUtcNow(May(16, 1));
  EXPECT_THAT(Values(), ElementsAre(3, 0, 3, 0, 3, 0)) << "the next season";
  Clock::SetUtcNow(May(31, 15));
  EXPECT_THAT(Values(), ElementsAre(3, 0, 0, 0, 0)) << "June, and the event is over";
}

TEST_F(MissionBook, PaysWhatIsClearedOnce) {
  auto before = Gold();
  Do(Deed::Draw, 2);
  EXPECT_TRUE(IsRefused(1, IMissionService::ReceiveItemAsync, Daily));
  EXPECT_TRUE(Call(1, IMissionService::ReceiveAllItemsAsync).empty());
  Do(Deed::Draw, 1);
  EXPECT_EQ(Badge(), 6);
  EXPECT_EQ(Call(1, IMissionService::ReceiveItemAsync, Daily)->ReceiveItem->Gold, before + Daily);
  Do(Deed::Draw, 3);
  for (int64_t id : {int64_t(Daily), int64_t(99)})
    EXPECT_TRUE(IsRefused(1, IMissionService::ReceiveItemAsync, id));
  EXPECT_EQ(Call(1, IMissionService::ReceiveAllItemsAsync).size(), 5u);
  EXPECT_EQ(Gold(), before + 21);
  EXPECT_EQ(Badge(), 0);
  EXPECT_FALSE(Call(1, IMissionService::GetMissionInfoListsAsync)->DisplaysBeginnerMissionsButton());
}

TEST_F(MissionBook, AnEventsRunsAreCountedApart) {
  Do(Deed::Draw, 3);
  Call(1, IMissionService::ReceiveItemAsync, Event);
  Clock::SetUtcNow(May(1, 0).AddMonths(2));
  auto list = Call(1, IMissionService::GetMissionInfoListsAsync)->EventMissions();
  ASSERT_EQ(list.size(), 1u);
  EXPECT_FALSE(list[0]->IsReceivedItem);
  EXPECT_EQ(list[0]->CurrentValue, 0);
  EXPECT_EQ(list[0]->TimeLimit->Clock().Month(), 7);
}

TEST_F(MissionBook, NoticesAppearAtTheirTimeWithTheNewestFirst) {
  auto& calendar = world.Get<server::Calendar>();
  server::Notices notices(calendar);
  notices.Read("news | 2026-05-01 00:00 | old\na\nb\ndefect | 2026-05-13 23:00 | new\nevent | 2026-05-13 "
               "23:01 | later\nevent | MissionGroup 5 | run\n{0:M月d日}～{1:M月d日}");
  auto page = notices.Page(0);
  ASSERT_EQ(page.size(), 3u);
  EXPECT_EQ(page[0]->Kind, 2);
  EXPECT_EQ(page[1]->Message, "5月1日～5月20日");
  EXPECT_EQ(page[2]->Message, "a\nb");
  EXPECT_TRUE(notices.Page(1).empty());
  Clock::SetUtcNow(May(25, 0));
  EXPECT_EQ(notices.Page(0).size(), 3u) << "the event is over, and the notice of 23:01 has come";
  for (auto* text : {"text without a notice", "event | Moon 1 | unknown term"})
    EXPECT_THROW(server::Notices(calendar).Read(text), std::invalid_argument) << text;
}

TEST(Calendar, ATermComesAgainOnTheSameDays) {
  struct Case {
    const char* interval;
    DateTime now;
    std::optional<DateTime> start;
  };
  // A fortnight from December 25 in Japan, for the first time in 2026.
  SpecialLoginBonusObzekt::Obzekt row{
      .id = 31, .startAt = DateTime(2026, 12, 24, 15), .endAt = DateTime(2027, 1, 7, 14, 59)};
  for (auto& [interval, now, start] : {
           Case{"12 months", DateTime(2026, 12, 24, 14), std::nullopt},
           Case{"12 months", DateTime(2027, 1, 7, 14, 59, 59), row.startAt},
           Case{"12 months", DateTime(2027, 1, 7, 15), std::nullopt},
           Case{"12 months", DateTime(2027, 12, 24, 14, 59), std::nullopt},
           Case{"12 months", DateTime(2029, 1, 1), DateTime(2028, 12, 24, 15)},
           Case{"1 months", DateTime(2027, 2, 28), DateTime(2027, 2, 24, 15)},
           Case{"20 days", DateTime(2027, 1, 13, 15), DateTime(2027, 1, 13, 15)},
           Case{"20 days", DateTime(2027, 1, 13, 14), std::nullopt},
           Case{"20 days", DateTime(2031, 12, 30), DateTime(2031, 12, 18, 15)},
       }) {
    Clock::SetUtcNow(now.WithKind(base::DateTimeKind::Utc));
    auto term =
        server::Calendar("SpecialLoginBonus 31 | " + std::string(interval)).Running("SpecialLoginBonus", row);
    EXPECT_EQ(term ? std::optional(term->start) : std::nullopt, start)
        << interval << " " << base::ToText(now);
  }
  EXPECT_THROW(server::Calendar("Gacha 3 | 4 weeks"), std::invalid_argument);
}

}
