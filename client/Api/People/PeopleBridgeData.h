#pragma once

#include "client/Api/People/DirectMessageApi.h"
#include "client/Api/People/FriendApi.h"
#include "client/Frame/LoadedBridgeDatum.h"

namespace Vorn {

// What the screens "DMChat" and "DMGift" are opened with.
struct DMChatBridgeDatum {
  // The partner's user id.
  int64_t roomId = 0;
  base::Text name = "";
};

// What the scene "UserProfile" has preloaded.
struct UserProfileBridgeDatum : LoadedBridgeDatum<UserProfileBridgeDatum> {
  Vorn::FriendInfos FriendInfos, FriendRequestInfos;
  DirectMessageRelations DMInfos;
};

}
