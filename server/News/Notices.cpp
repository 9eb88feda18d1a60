/*
 * Turns the notice rules into numbered notices and serves those that have started, page by page.
 * Read keeps either a fixed start time or the name of a term. Page looks terms up at each request
 * and fills their dates into the message.
 */
#include "server/News/Notices.h"

#include <algorithm>
#include <cctype>
#include <cstdio>

#include "base/Clock.h"
#include "base/Format.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/RuleLines.h"

namespace server {

using namespace VORN;

namespace {

// The place of a word is the Kind that clients get: news 0, event 1, defect 2. Another order would
// change what they receive.
constexpr std::string_view Kinds[] = {"news", "event", "defect"};

DateTimeOffset ReadJapaneseTime(const std::string& text) {
  int year, month, day, hour, minute;
  if (std::sscanf(text.c_str(), "%4d-%2d-%2d %2d:%2d", &year, &month, &day, &hour, &minute) != 5)
    throw std::invalid_argument("a time such as 2026-04-01 12:00 expected");
  return InJapan(base::DateTime(year, month, day, hour, minute) -
                 base::TimeSpan::FromMinutes(JapaneseOffset));
}

}

void Notices::Read(std::string_view text) {
  ForEachRuleLine("Notices.txt", text, [&](auto& cells) {
    // A line with a single cell continues the message of the notice above it, so the order of
    // lines matters.
    if (cells.size() == 1 && !all_.empty()) {
      auto& message = all_.back().info.Message;
      message = message.empty() ? cells[0] : message + "\n" + cells[0];
      return;
    }
    auto kind = std::ranges::find(Kinds, cells.at(0));
    if (kind == std::end(Kinds)) throw std::invalid_argument("news, event or defect expected");
    auto number = int64_t(all_.size()) + 1;
    Notice notice{{.Id = number, .Title = cells.at(2), .Kind = kind - Kinds, .DisplayOrder = number}};
    // A leading digit means a start time and anything else the name of a term, so no term used
    // here can have a name that begins with a digit.
    if (std::isdigit(static_cast<unsigned char>(cells[1][0]))) {
      notice.info.StartAt = ReadJapaneseTime(cells[1]);
      notice.info.EndAt = InJapan(base::DateTime(2099, 12, 31));
    } else {
      notice.term = cells[1];
      calendar_.Running(notice.term);
    }
    all_.push_back(notice);
  });
}

List<Ref<OshiraseInfo>> Notices::Page(int32_t page) const {
  auto now = base::Clock::UtcNow();
  std::vector<OshiraseInfo> shown;
  for (auto& [info, name] : all_) {
    auto notice = info;
    if (!name.empty()) {
      auto term = calendar_.Running(name);
      if (!term) continue;
      notice.StartAt = InJapan(term->start);
      notice.EndAt = InJapan(term->end);
      notice.Message = base::FormatLoosely(notice.Message, notice.StartAt, notice.EndAt);
    }
    notice.AltenativePublishedAt = notice.TestStartAt = notice.StartAt;
    notice.TestEndAt = notice.EndAt;
    if (notice.StartAt.ToUtc() <= now) shown.push_back(notice);
  }
  // Of notices that start at the same time, the one further down in the rules has the higher Id
  // and comes first.
  std::ranges::sort(shown, std::greater(),
                    [](auto& notice) { return std::pair(notice.StartAt.ToUtc(), notice.Id); });
  auto notices = List<Ref<OshiraseInfo>>::Empty();
  for (int32_t place = 0; auto& notice : shown) {
    // Places 0 to 49 are page 0 and 50 to 99 page 1. A page past the end is empty.
    if (place++ / PageSize == page) notices.push_back(notice);
  }
  return notices;
}

}
