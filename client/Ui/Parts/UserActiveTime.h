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
  // The first line with that time of day; 0 when there is none.
  static int GetDropdownIndex(const engine::Dropdown& dropdown, base::DateTime time);
  void UpdateStartTime() { keepStartTime_ = HourOfToday(dropdownStart->Value()); }
  void UpdateEndTime() { keepEndTime_ = HourOfToday(dropdownEnd->Value()); }
  base::DateTime StartTime() const { return keepStartTime_; }
  base::DateTime EndTime() const { return keepEndTime_; }

  void OnCreated() override;

private:
  static base::DateTime HourOfToday(int hour);
  static void Fill(engine::Dropdown& dropdown, base::DateTime chosen);

  base::DateTime keepStartTime_, keepEndTime_;
};

}
