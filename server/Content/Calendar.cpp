/*
 * Works out which term of a recurring draw, mission group or login bonus runs now. The constructor
 * reads the intervals from the rules; after that a lookup takes the first term from a table's row,
 * moves it forward by whole intervals and checks that it hasn't ended. The raid's season bypasses
 * the intervals and comes from Seasons.
 */
#include "server/Content/Calendar.h"

#include <sstream>
#include <stdexcept>

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Content/ServerTables.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/RuleLines.h"
#include "server/Raids/Seasons.h"

namespace server {

using base::DateTime, base::TimeSpan;

// One tick short of a minute, because a term includes its end: one that ends at 14:59 runs to the
// last tick before 15:00.
static constexpr TimeSpan LastMinute = TimeSpan::FromMinutes(1) - TimeSpan{1};

Calendar::Calendar(std::string_view rules) {
  ForEachRuleLine("Calendar.txt", rules, [&](const std::vector<std::string>& cells) {
    std::istringstream words(cells.at(1));
    Interval interval;
    std::string unit;
    // A count of 0 has to be refused here, since Running divides by it.
    if (!(words >> interval.count >> unit) || interval.count < 1 || (unit != "days" && unit != "months"))
      throw std::invalid_argument("a number of days or months expected");
    interval.isMonths = unit == "months";
    intervals_[ReadName(cells[0])] = interval;
  });
}

Calendar::Name Calendar::ReadName(const std::string& text) {
  std::istringstream words(text);
  Name name;
  if (!(words >> name.first >> name.second))
    throw std::invalid_argument("a table and the id of its row expected");
  return name;
}

auto Calendar::Running(const std::string& text) const -> std::optional<Term> {
  if (text == "Season") {
    // A season's end is no longer part of it, but a Term's end is, hence one tick less.
    auto* season = Seasons::Current();
    return season ? std::optional(Term{season->startAt, season->endAt - TimeSpan{1}}) : std::nullopt;
  }
  auto name = ReadName(text);
  auto in = [&](auto& table) {
    auto* row = table.FindById(name.second);
    return row ? Running(name, {row->startAt, row->endAt}) : std::nullopt;
  };
  if (name.first == "Gacha") return in(Vorn::MasterDataCollection::gachaMaster);
  if (name.first == "MissionGroup") return in(ServerTables::missionGroup);
  if (name.first == "SpecialLoginBonus") return in(ServerTables::specialLoginBonus);
  throw std::invalid_argument("there are no terms in the table " + name.first);
}

auto Calendar::Running(const Name& name, Term first) const -> std::optional<Term> {
  auto now = base::Clock::UtcNow();
  if (now < first.start) return std::nullopt;
  auto start = first.start;
  if (auto found = intervals_.find(name); found != intervals_.end()) {
    auto [count, isMonths] = found->second;
    if (isMonths) {
      // Months have their lengths in Japan.
      auto clock = InJapan(first.start).Clock(), today = InJapan(now).Clock();
      // Example: first start on 15 January, every 2 months, today 10 May. 4 months have passed,
      // but 15 May is still ahead, so 2 are taken off and the term began on 15 March.
      int passed = (today.Year() - clock.Year()) * 12 + today.Month() - clock.Month();
      int months = passed - passed % count;
      if (clock.AddMonths(months) > today) months -= count;
      start = first.start + (clock.AddMonths(months) - clock);
    } else {
      auto interval = TimeSpan::FromDays(count);
      // With 7 days, 17 days after the first start, the remainder is 3 days, so the term began on
      // day 14.
      start = now - TimeSpan{(now - first.start).ticks % interval.ticks};
    }
  }
  // Each term is as long as the first. If that is shorter than the interval, there is a gap in
  // which nothing runs.
  Term term{start, start + (first.end - first.start) + LastMinute};
  return now <= term.end ? std::optional(term) : std::nullopt;
}

}
