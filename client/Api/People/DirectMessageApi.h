#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/DirectMessageSettingService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

using DirectMessageRelations = VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>;

// Both answer with everybody whom the player writes with, has hidden or is asked by.
class DirectMessageApi {
public:
  static engine::Routine<> GetDirectMessageRelationAsync(Callback<DirectMessageRelations> callback,
                                                         ErrorCallback errorCallback);
  // Accept both asks and accepts.
  static engine::Routine<> UpdateRelationAsync(int64_t targetUserId, VORN::UserDirectMessageRelation relation,
                                               Callback<DirectMessageRelations> callback,
                                               ErrorCallback errorCallback);
};

}
