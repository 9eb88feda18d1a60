#pragma once

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"

namespace VORN {

// `id` is that of the player's stack of chests.
CONTRACT(IItemBoxService, ItemBoxServiceClient,
  (ListUserItemAsync, Items | Reads | MayBeNil | Slow, Ref<ItemBoxInfo>()),
  (OpenChestAsync, Goods, List<Ref<RewardInfo>>(int64_t id, int64_t quantity)),
  (ListStampAsync, Plain, List<int64_t>()),
  (IncreaseCapacityAsync, Header, int32_t(int32_t times)))

}
