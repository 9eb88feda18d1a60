#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "client/Ui/Parts/UserActiveTime.h"

namespace Vorn {

// Asks for the hours in which a player or a circle is about. The caller reads them when its button is
// pressed.
class ActiveTimeDialogContent : public DialogContent {
public:
  engine::Handle<UserActiveTime> userActiveTimeObj;
  FIELDS(userActiveTimeObj)

  // The start, then the end. Without them both stand at midnight.
  void SetUp(const base::List<base::DateTime>& activeTimes) {
    if (activeTimes.size() < 2) return userActiveTimeObj->SetUp({}, {});
    userActiveTimeObj->SetUp(activeTimes[0], activeTimes[1]);
  }
  base::DateTime GetStartTime() const { return userActiveTimeObj->StartTime(); }
  base::DateTime GetEndTime() const { return userActiveTimeObj->EndTime(); }
};

}
