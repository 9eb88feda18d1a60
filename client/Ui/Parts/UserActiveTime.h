#pragma once

#include "base/Time.h"
#include "engine/Controls/Dropdown.h"

namespace Vorn {

// From when to when somebody usually plays: two lists of today's full hours.
class UserActiveTime : public engine::Component {
public:
  engine::Handle<engine::Dropdown> dropdownStart, dropdownEnd;
  FIELDS(dropdownStart, dropdownEnd)

  // Only the time of day counts; one that is not on the hour chooses midnight.
  void SetUp(base::DateTime start, base::DateTime end);
  base::DateTime StartTime() const { return Chosen(*dropdownStart); }
  base::DateTime EndTime() const { return Chosen(*dropdownEnd); }

private:
  base::DateTime HourOfToday(int hour) const { return today_ + base::TimeSpan::FromHours(hour); }
  base::DateTime Chosen(const engine::Dropdown& dropdown) const { return HourOfToday(dropdown.Value()); }
  void Fill(engine::Dropdown& dropdown, base::DateTime chosen) const;

  base::DateTime today_;
};

}
