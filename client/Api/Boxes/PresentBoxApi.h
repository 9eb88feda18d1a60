#pragma once

// The present box. Receiving puts the new totals that the reply carries into the caches.

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/PresentBoxService.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class PresentBoxApi {
public:
  using Presents = VORN::List<VORN::Ref<VORN::PresentInfo>>;
  using Reward = VORN::Ref<VORN::PresentRewardInfo>;

  // The first page of each list.
  static engine::Routine<> GetPresentBoxInfo(Callback<Presents> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetHistoryBoxInfo(Callback<Presents> callback, ErrorCallback errorCallback);

  // `itemId` is the present's id.
  static engine::Routine<> GetItem(int64_t itemId, Callback<Reward> callback, ErrorCallback errorCallback);
  static engine::Routine<> AllGetItem(Callback<Reward> callback, ErrorCallback errorCallback);
};

}
