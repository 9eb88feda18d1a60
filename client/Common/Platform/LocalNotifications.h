#pragma once

// Notices that the device shows by itself at a set time, also while the game doesn't run. A desktop leaves no
// such thing behind: what would be scheduled, shown or cancelled is written into the log.

#include <cstdint>
#include <string>

#include "base/Text.h"
#include "base/Time.h"

namespace Vorn {

class LocalNotifications {
public:
  struct Channel {
    std::string Id, Name;
    // 3 is the system's usual importance.
    int32_t Importance = 3;
    std::string Description;
  };
  static void Register(const Channel& channel);

  // Returns the notice's number, by which it can be cancelled.
  static int32_t Schedule(const base::Text& title, const base::Text& body, const std::string& smallIcon,
                          base::DateTime at);
  static void Cancel(int32_t id);
  // What is scheduled, and what is shown.
  static void CancelAll();
};

}
