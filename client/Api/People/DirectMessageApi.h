#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/DirectMessageSettingService.h"

namespace Vorn {

using DirectMessageRelations = VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>>;

// Both answer with everybody whom the player writes with, has hidden or is asked by.
class DirectMessageApi {
public:
  static Asking<DirectMessageRelations> GetDirectMessageRelationAsync();
  // Accept both asks and accepts.
  static Asking<DirectMessageRelations> UpdateRelationAsync(int64_t targetUserId,
                                                            VORN::UserDirectMessageRelation relation);
};

}
