#pragma once

// The stories that the player may read.

#include "core/Shared/Service.h"
#include "core/Shared/Services/ItemInfo.h"

namespace VORN {

struct ScenarioInfo {
  int64_t ScenarioId = 0;
  bool Isread = false;
  FIELDS(ScenarioId, Isread)
};

// The story, and what opening it took.
struct ReleaseScenarioResultInfo {
  int64_t ScenarioId = 0;
  int64_t ItemId = 0;
  int64_t ItemAmount = 0;
  FIELDS(ScenarioId, ItemId, ItemAmount)
};

// A release may be answered without its record, so the items are fetched anew after each.
CONTRACT(IScenarioService, ScenarioServiceClient,
  (GetReleasedScenarioListAsync, Plain, List<Ref<ScenarioInfo>>()),
  (ReleaseScenarioAsync, Items | MayBeNil,
   Ref<ReleaseScenarioResultInfo>(int64_t id, Ref<ResourceInfo> resource)),
  (ReadScenario, Plain, void(int64_t id)))

}
