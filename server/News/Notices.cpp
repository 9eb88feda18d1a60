#include "server/News/Notices.h"

#include <algorithm>
#include <cstdio>

#include "base/Clock.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/RuleLines.h"

namespace server {

using namespace VORN;

namespace {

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
    if (cells.size() == 1 && !all_.empty()) {
      auto& message = all_.back().Message;
      message = message.empty() ? cells[0] : message + "\n" + cells[0];
      return;
    }
    auto kind = std::ranges::find(Kinds, cells.at(0));
    if (kind == std::end(Kinds)) throw std::invalid_argument("news, event or defect expected");
    auto start = ReadJapaneseTime(cells.at(1)), end = InJapan(base::DateTime(2099, 12, 31));
    auto number = int64_t(all_.size()) + 1;
    all_.push_back({number, cells.at(2), "", kind - Kinds, number, start, start, end, start, end});
  });
  std::ranges::sort(all_, std::greater(),
                    [](auto& notice) { return std::pair(notice.StartAt.ToUtc(), notice.Id); });
}

List<Ref<OshiraseInfo>> Notices::Page(int32_t page) const {
  auto now = base::Clock::UtcNow();
  auto notices = List<Ref<OshiraseInfo>>::Empty();
  for (int32_t place = 0; auto& notice : all_) {
    if (notice.StartAt.ToUtc() <= now && place++ / PageSize == page) notices.push_back(notice);
  }
  return notices;
}

}
