#pragma once

// One thing that the player was granted, by whatever granted it.

#include "core/Shared/Services/ItemInfo.h"

namespace VORN {

// Icons take the name, not the number: other lists of kinds look alike but are numbered otherwise.
ENUM(RewardContentType, Item, Skin, CharacterCard, TacticsCard, Gem, Gold, GachaGem, VIP, ShareGacha)

// What the player has now. Only the member that belongs to the reward's kind is filled.
struct RewardItemInfo {
  Ref<UserItemInfo> ItemInfo;
  Ref<UserSkinInfo> SkinInfo;
  Ref<UserCardInfo> CardInfo;
  int64_t Gold = 0;
  Ref<GemInfo> UserGem;
  FIELDS(ItemInfo, SkinInfo, CardInfo, Gold, UserGem)
};

struct RewardInfo {
  RewardContentType ContentType = {};
  int64_t ContentId = 0;
  int32_t ContentQuantity = 0;
  bool IsSold = false;
  Ref<RewardItemInfo> ReceiveItem;
  FIELDS(ContentType, ContentId, ContentQuantity, IsSold, ReceiveItem)
};

}
