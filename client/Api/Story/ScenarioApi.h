#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/ScenarioService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// Which stories the player may read. None of these calls changes a cache.
class ScenarioApi {
public:
  static engine::Routine<> GetOpenScenario(Callback<VORN::List<VORN::Ref<VORN::ScenarioInfo>>> callback,
                                           ErrorCallback errorCallback);
  // Releases a story against items.
  static engine::Routine<> OpenScenario(int64_t id, VORN::Ref<VORN::ResourceInfo> resource,
                                        Callback<VORN::Ref<VORN::ReleaseScenarioResultInfo>> callback,
                                        ErrorCallback errorCallback);
  static engine::Routine<> ReadScenario(int64_t id, std::function<void()> callback,
                                        ErrorCallback errorCallback);
};

}
