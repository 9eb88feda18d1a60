#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/ScenarioService.h"

namespace Vorn {

// Which stories the player may read.
class ScenarioApi {
public:
  static Asking<VORN::List<VORN::Ref<VORN::ScenarioInfo>>> GetOpenScenario();
  // Releases a story against items, which are taken from UserData.
  static Asking<VORN::Ref<VORN::ReleaseScenarioResultInfo>>
  OpenScenario(int64_t id, VORN::Ref<VORN::ResourceInfo> resource);
  static Asking<void> ReadScenario(int64_t id);
};

}
