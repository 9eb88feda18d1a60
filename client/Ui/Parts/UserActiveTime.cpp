#include "client/Ui/Parts/UserActiveTime.h"

#include "base/Clock.h"
#include "base/Format.h"

namespace Vorn {

void UserActiveTime::SetUp(base::DateTime start, base::DateTime end) {
  today_ = base::Clock::Now().Date();
  Fill(*dropdownStart, start);
  Fill(*dropdownEnd, end);
}

void UserActiveTime::Fill(engine::Dropdown& dropdown, base::DateTime chosen) const {
  constexpr int HoursOfADay = 24;
  base::List<base::Text> lines;
  for (int hour = 0; hour < HoursOfADay; ++hour)
    lines.push_back(base::Format("{0:HH:mm}", HourOfToday(hour)));
  dropdown.SetOptions(std::move(lines));
  dropdown.SetSilently(chosen.Minute() == 0 ? chosen.Hour() : 0);
}

}
