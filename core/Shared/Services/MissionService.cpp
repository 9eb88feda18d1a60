/*
 * Picks one tab's missions out of the full list, keeping their order, skipping null entries and
 * leaving the list itself unchanged.
 */
#include "core/Shared/Services/MissionService.h"

#include <algorithm>
#include <iterator>

namespace VORN {

List<Ref<MissionInfo>> MissionListInfo::Of(MissionCategory category) const {
  auto list = List<Ref<MissionInfo>>::Empty();
  std::copy_if(Missions.begin(), Missions.end(), std::back_inserter(list),
               [&](const Ref<MissionInfo>& mission) { return mission && mission->Category == category; });
  return list;
}

}
