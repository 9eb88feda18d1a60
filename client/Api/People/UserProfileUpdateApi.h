#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// Changes the player's profile and looks other players up. None of these calls changes a cache.
class UserProfileUpdateApi {
public:
  using Done = Callback<VORN::Ref<VORN::UserInfo>>;

  static engine::Routine<> UpdateUserGender(VORN::UserGender gender, Done done, ErrorCallback fail);
  static engine::Routine<> UpdatePlayerIcon(int64_t iconId, Done done, ErrorCallback fail);
  static engine::Routine<> UpdatePlayerFrame(int64_t frameId, Done done, ErrorCallback fail);
  static engine::Routine<> UpdateSelfintroduction(base::Text text, Done done, ErrorCallback fail);
  static engine::Routine<> UpdateActiveTime(int32_t startHour, int32_t startMinute, int32_t endHour,
                                            int32_t endMinute, Done done, ErrorCallback fail);
  // The id of a card family.
  static engine::Routine<> UpdateProfileCardId(int64_t id, Done done, ErrorCallback fail);
  static engine::Routine<> FriendSearch(base::Text name, Done done, ErrorCallback fail);
  static engine::Routine<> FriendSearch(int64_t id, Done done, ErrorCallback fail);
  static engine::Routine<> SendLikeStamp(int64_t userId, std::function<void()> done, ErrorCallback fail);
};

}
