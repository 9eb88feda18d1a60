#pragma once

// The player's circles on the home screen, a row each: how much stamina there is, and the way to the circle's
// chat and raids. Whoever changes the player's circles fills the rows anew.

#include <set>

#include "client/Common/Gauges/StaminaGauge.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/HeaderService.h"

namespace Vorn {

class CircleCell : public engine::Component {
public:
  engine::Handle<StaminaGauge> gauge;
  engine::Handle<engine::Label> circleName;
  engine::Handle<engine::Object> officialMark;
  FIELDS(gauge, circleName, officialMark)

  void ToChat();
  void ToRaid();
  OPERATIONS(ToChat, ToRaid)

  void SetInfo(VORN::Ref<VORN::CircleInfo> info);

private:
  VORN::Ref<VORN::CircleInfo> info_;
};

class CircleList : public engine::Component {
public:
  // Its children are the rows.
  engine::Handle<engine::Object> circleCells;
  FIELDS(circleCells)

  // Only circles that the header knows get a row.
  void SetStaminaInfo(const VORN::HeaderInfo& header);
  void SetupList();

private:
  std::set<int64_t> keepStamina_;
};

}
