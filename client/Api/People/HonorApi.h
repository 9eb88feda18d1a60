#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// The titles that the player has earned, of which one is shown beside the name.
class HonorApi {
public:
  // Kept in UserData.
  static engine::Routine<> GetHonorInfo(Callback<VORN::List<VORN::Ref<VORN::UserHonorInfo>>> callback,
                                        ErrorCallback errorCallback);
  // Chooses the title that is shown, by its id in the table of honors.
  static engine::Routine<> SetHonorInfo(int64_t id, std::function<void()> callback,
                                        ErrorCallback errorCallback);
};

}
