#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/DirectMessageSettingService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class DirectMessageApi {
public:
  // Everybody whom the player writes with, has hidden or is asked by.
  static engine::Routine<>
  GetDirectMessageRelationAsync(Callback<VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>> callback,
                                ErrorCallback errorCallback);
};

}
