#pragma once

#include <vector>

#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

ENUM(EntryPlayerState, Empty, Invite, Entry, Stanby, KickRecommend, KickStanby)

// One seat of a raid lobby.
struct EntryPlayerDatum {
  // 0 for an empty seat.
  int64_t id = 0;
  base::Text name = "";
  Vorn::EntryPlayerState EntryPlayerState = {};
  VORN::List<VORN::Ref<VORN::UserCardInfo>> frontUnits;
  std::vector<const UnitObzekt::Obzekt*> backUnits;
  bool isMaster = false;
  // 0 to 2; 3 is not seated.
  int32_t joinIndex = 3;
};

}
