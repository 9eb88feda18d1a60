#pragma once

// Gifts from player to player. Either side can end one while it is pending: the receiver takes it, the giver
// takes it back.

#include "core/Shared/Service.h"

namespace VORN {

ENUM(GiftContentType, Item, Skin, CharacterCard, TacticsCard, Gem, Gold, GachaGem)
ENUM(GiftState, Pending, Received, Expired, Canceled)

struct DirectMessageGiftInfo {
  int64_t Id = 0;
  int64_t SenderUserId = 0;
  int64_t ReceiverUserId = 0;
  GiftState State = {};
  GiftContentType ContentType = {};
  int64_t ContentId = 0;
  int32_t ContentQuantity = 0;
  DateTimeOffset Limit;
  FIELDS(Id, SenderUserId, ReceiverUserId, State, ContentType, ContentId, ContentQuantity, Limit)
};

CONTRACT(IGiftService, GiftServiceClient,
  (SendGiftAsync, Items,
   Ref<DirectMessageGiftInfo>(int64_t targetUserId, GiftContentType contentType, int64_t contentId,
                              int32_t quantity)),
  (ReceiveGiftAsync, Items, Ref<DirectMessageGiftInfo>(int64_t userGiftId)),
  (CancelGiftAsync, Items, Ref<DirectMessageGiftInfo>(int64_t userGiftId)))

}
