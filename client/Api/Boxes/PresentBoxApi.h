#pragma once

// The present box. Receiving puts the new totals that the reply carries into the caches.

#include "client/Net/Answer.h"
#include "core/Shared/Services/PresentBoxService.h"

namespace Vorn {

class PresentBoxApi {
public:
  using Presents = VORN::List<VORN::Ref<VORN::PresentInfo>>;
  using Reward = VORN::Ref<VORN::PresentRewardInfo>;

  // The first page of each list.
  static Asking<Presents> GetPresentBoxInfo();
  static Asking<Presents> GetHistoryBoxInfo();

  // `itemId` is the present's id.
  static Asking<Reward> GetItem(int64_t itemId);
  static Asking<Reward> AllGetItem();
};

}
