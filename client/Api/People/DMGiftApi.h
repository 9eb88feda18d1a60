#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/GiftService.h"
#include "core/Shared/Services/ItemInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// Gifts between two players. Every success brings the cached items and skins up to date.
class DMGiftApi {
public:
  using Done = Callback<VORN::Ref<VORN::DirectMessageGiftInfo>>;

  static engine::Routine<> SendItemGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                        VORN::Ref<VORN::UserItemInfo> userItem, int32_t sendNum,
                                        Done callback, ErrorCallback errorCallback);
  static engine::Routine<> SendSkinGift(int64_t targetUserId, VORN::GiftContentType contentType,
                                        VORN::Ref<VORN::UserSkinInfo> userSkin, int32_t sendNum,
                                        Done callback, ErrorCallback errorCallback);
  // Both fetch the item box anew. When only that fails, both callbacks are called.
  static engine::Routine<> CancelGift(int64_t userGiftId, Done callback, ErrorCallback errorCallback);
  static engine::Routine<> ReceiveGift(int64_t userGiftId, Done callback, ErrorCallback errorCallback);
};

}
