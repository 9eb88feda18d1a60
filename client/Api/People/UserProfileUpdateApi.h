#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

// Changes the player's profile and looks other players up. None of these calls changes a cache.
class UserProfileUpdateApi {
public:
  using User = Asking<VORN::Ref<VORN::UserInfo>>;

  static User UpdateUserGender(VORN::UserGender gender);
  static User UpdatePlayerIcon(int64_t iconId);
  static User UpdatePlayerFrame(int64_t frameId);
  static User UpdateSelfintroduction(base::Text text);
  static User UpdateActiveTime(int32_t startHour, int32_t startMinute, int32_t endHour, int32_t endMinute);
  // The id of a card family.
  static User UpdateProfileCardId(int64_t id);
  static User FriendSearch(base::Text name);
  static User FriendSearch(int64_t id);
  static Asking<void> SendLikeStamp(int64_t userId);
};

}
