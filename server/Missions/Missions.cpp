/*
 * Counts deeds towards missions and pays each cleared one once per period. The private Open does
 * the groundwork for the public methods: it pairs each running table row with the player's entry,
 * resets entries of another period and works out the missions that count other missions. The
 * Running items share their Progress with the book, so a change to one is stored when the book is
 * put. List and CountReceivable don't put it, since the next Open arrives at the same entries
 * again.
 */
#include "server/Missions/Missions.h"

#include "base/Clock.h"
#include "server/Content/ServerTables.h"
#include "server/Players/JapaneseTime.h"
#include "server/Raids/Seasons.h"

namespace server {

using namespace VORN;
using base::DateTime, base::TimeSpan;

namespace {

// Tells one run of a mission from another. Open resets an entry whose stored number differs, so
// the number has to stay the same within a period and change with the next.
struct Period {
  int64_t number = 0;
  // Its last second.
  std::optional<DateTime> end;
};

// None between two seasons.
std::optional<Period> PeriodOf(MissionCategory category, const Calendar::Term& term, DateTime now) {
  auto second = TimeSpan::FromSeconds(1);
  auto clock = InJapan(now).Clock();
  // Adds a distance between two Japanese times to now, which gives UTC without converting back. At
  // 03:00 UTC it is 12:00 in Japan, so the day's last second is now plus 12 hours less one second,
  // 14:59:59 UTC.
  auto lastSecondBefore = [&](DateTime japanese) { return now + (japanese - clock) - second; };
  switch (category) {
  case MissionCategory::Beginner: return Period{};
  case MissionCategory::Daily:
    return Period{JapaneseDay(now), lastSecondBefore(clock.Date() + TimeSpan::FromDays(1))};
  // Months are numbered through across years: December 2025 is 24312 and January 2026 is 24313.
  case MissionCategory::Monthly:
    return Period{clock.Year() * 12 + clock.Month(),
                  lastSecondBefore(DateTime(clock.Year(), clock.Month(), 1).AddMonths(1))};
  case MissionCategory::Season:
    if (auto* season = Seasons::Current()) return Period{season->id, season->endAt - second};
    return std::nullopt;
  // The first day of the run is its number, so an event that returns on another day counts from
  // zero again.
  case MissionCategory::Event: return Period{JapaneseDay(term.start), term.end};
  }
  return std::nullopt;
}

Gift GiftOf(const MissionObzekt::Obzekt& row) {
  return {base::ParseEnum<RewardContentType>(row.contentType).value(), row.contentId, row.contentQuantity};
}

}

std::vector<Missions::Running> Missions::Open(Book& book) const {
  auto now = base::Clock::UtcNow();
  std::vector<Running> running;
  for (auto& row : ServerTables::mission.All()) {
    // Each step passes an empty value on, so a missing or hidden group, one whose term doesn't
    // run, an unknown category and the gap between seasons all end at the same continue.
    auto* group = ServerTables::missionGroup.FindById(row.groupId);
    auto term = group && group->isVisible ? calendar_.Running("MissionGroup", *group) : std::nullopt;
    auto category = term ? base::ParseEnum<MissionCategory>(group->missionGroupKind) : std::nullopt;
    auto period = category ? PeriodOf(*category, *term, now) : std::nullopt;
    if (!period) continue;
    auto progress = FindBy(book.Entries, &Progress::MissionId, row.id);
    if (!progress) {
      book.Entries.push_back(Progress{row.id, period->number});
      progress = book.Entries.back();
    }
    // Clears IsReceived together with the value, so the mission can be earned again and a reward
    // not received in the old period is gone.
    if (progress->Period != period->number) *progress = {row.id, period->number};
    running.push_back({&row, *category, period->end, progress});
  }
  auto countsMissions = [](const Running& mission) { return mission.row->condition == "MissionClear"; };
  // Needs the loop above to be finished, since it reads the up-to-date entries of all running
  // missions. Missions of its own sort are left out, which makes the result independent of their
  // order. With three daily missions of which two are cleared, the value is 2, whether or not
  // those two were received.
  for (auto& mission : running) {
    if (!countsMissions(mission)) continue;
    mission.progress->Value = std::ranges::count_if(running, [&](auto& other) {
      return !countsMissions(other) && other.IsCleared() &&
             mission.row->conditionGroupKind == base::EnumName(other.category);
    });
  }
  return running;
}

void Missions::Count(int64_t userId, Deed deed, int64_t count) {
  database_.Change([&] {
    auto book = BookOf(userId);
    bool isChanged = false;
    for (auto& mission : Open(book)) {
      // A cleared mission stops counting, but the last step may overshoot: a value of 2 with a
      // target of 3 and a count of 5 becomes 7, which List then shows as 3.
      if (mission.IsCleared() || mission.row->condition != base::EnumName(deed)) continue;
      mission.progress->Value += count;
      isChanged = true;
    }
    if (isChanged) books_.Put(userId, book);
  });
}

MissionListInfo Missions::List(int64_t userId) const {
  auto book = BookOf(userId);
  auto running = Open(book);
  // One unreceived beginner's mission keeps the whole category in the list, including those
  // already received.
  bool isBeginner = std::ranges::any_of(running, [](auto& mission) {
    return mission.category == MissionCategory::Beginner && !mission.progress->IsReceived;
  });
  MissionListInfo list{VORN::List<Ref<MissionInfo>>::Empty()};
  for (auto& [row, category, end, progress] : running) {
    if (category == MissionCategory::Beginner && !isBeginner) continue;
    auto gift = GiftOf(*row);
    list.Missions.push_back(MissionInfo{.Category = category,
                                        .Id = row->id,
                                        .MissionId = row->id,
                                        .RewardInfo = RewardInfo{.ContentType = gift.kind,
                                                                 .ContentId = gift.id,
                                                                 .ContentQuantity = int32_t(gift.quantity)},
                                        .Text = row->text,
                                        // The client receives only a mission whose value equals its target.
                                        .CurrentValue = std::min(progress->Value, row->conditionValue),
                                        .ConditionValue = row->conditionValue,
                                        .IsReceivedItem = progress->IsReceived,
                                        .TimeLimit = end ? std::optional(InJapan(*end)) : std::nullopt});
  }
  return list;
}

int32_t Missions::CountReceivable(int64_t userId) const {
  auto book = BookOf(userId);
  return int32_t(std::ranges::count_if(Open(book), &Running::IsReceivable));
}

// Marks the entry only in the loaded book, so the caller has to put that book afterwards. If
// nothing is given, the Refusal leaves before either caller gets that far.
Ref<RewardInfo> Missions::Pay(int64_t userId, Running& mission) {
  mission.progress->IsReceived = true;
  if (mission.row->honorId > 0) possessions_.Honor(userId, mission.row->honorId);
  auto given = possessions_.Give(userId, {GiftOf(*mission.row)});
  if (given.empty()) throw Refusal(FailedPrecondition, "報酬が見つかりません。");
  return given.front();
}

Ref<RewardInfo> Missions::Receive(int64_t userId, int64_t id) {
  return database_.Change([&] {
    auto book = BookOf(userId);
    auto running = Open(book);
    auto mission = std::ranges::find(running, id, [](auto& each) { return each.row->id; });
    if (mission == running.end() || !mission->IsReceivable())
      throw Refusal(FailedPrecondition, "このミッションの報酬は受け取れません。");
    auto reward = Pay(userId, *mission);
    books_.Put(userId, book);
    return reward;
  });
}

List<Ref<RewardInfo>> Missions::ReceiveAll(int64_t userId) {
  return database_.Change([&] {
    auto book = BookOf(userId);
    auto rewards = VORN::List<Ref<RewardInfo>>::Empty();
    // Missions that count others are paid in the same pass, because Open has already counted the
    // cleared ones. With nothing to receive the result is an empty list, not a Refusal as in
    // Receive.
    for (auto& mission : Open(book)) {
      if (mission.IsReceivable()) rewards.push_back(Pay(userId, mission));
    }
    books_.Put(userId, book);
    return rewards;
  });
}

}
