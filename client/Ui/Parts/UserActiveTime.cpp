/*
 * Fills two lists with the 24 full hours and keeps the chosen ones as times of today. The index of
 * a line is its hour, so a list's value goes straight to HourOfToday.
 */
#include "client/Ui/Parts/UserActiveTime.h"

#include <algorithm>

#include "base/Clock.h"
#include "base/Format.h"

namespace Vorn {

void UserActiveTime::OnCreated() {
  dropdownStart->changed.Add(Life(), [this](int) { UpdateStartTime(); });
  dropdownEnd->changed.Add(Life(), [this](int) { UpdateEndTime(); });
}

void UserActiveTime::SetUp(base::DateTime start, base::DateTime end) {
  Fill(*dropdownStart, start);
  Fill(*dropdownEnd, end);
  // Fill chooses its line silently, so the kept times are set here and not left to the handlers.
  UpdateStartTime();
  UpdateEndTime();
}

int UserActiveTime::GetDropdownIndex(const engine::Dropdown& dropdown, base::DateTime time) {
  auto line = std::ranges::find(dropdown.Options(), base::Format("{0:HH:mm}", time));
  return line == dropdown.Options().end() ? 0 : int(line - dropdown.Options().begin());
}

base::DateTime UserActiveTime::HourOfToday(int hour) {
  return base::Clock::Now().Date() + base::TimeSpan::FromHours(hour);
}

void UserActiveTime::Fill(engine::Dropdown& dropdown, base::DateTime chosen) {
  constexpr int HoursOfADay = 24;
  base::List<base::Text> lines;
  for (int hour = 0; hour < HoursOfADay; ++hour)
    lines.push_back(base::Format("{0:HH:mm}", HourOfToday(hour)));
  dropdown.SetOptions(std::move(lines));
  dropdown.SetSilently(GetDropdownIndex(dropdown, chosen));
}

}
