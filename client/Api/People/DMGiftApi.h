#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/GiftService.h"
#include "core/Shared/Services/ItemInfo.h"

namespace Vorn {

// Gifts between two players. When a call ends, the cached items and skins are what the player has left.
class DMGiftApi {
public:
  using Gift = Asking<VORN::Ref<VORN::DirectMessageGiftInfo>>;

  static Gift SendItemGift(int64_t targetUserId, VORN::GiftContentType contentType,
                           VORN::Ref<VORN::UserItemInfo> userItem, int32_t sendNum);
  static Gift SendSkinGift(int64_t targetUserId, VORN::GiftContentType contentType,
                           VORN::Ref<VORN::UserSkinInfo> userSkin, int32_t sendNum);
  static Gift CancelGift(int64_t userGiftId);
  static Gift ReceiveGift(int64_t userGiftId);
};

}
