#pragma once

#include "client/Net/Answer.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

// The titles that the player has earned, of which one is shown beside the name.
class HonorApi {
public:
  // Kept in UserData.
  static Asking<VORN::List<VORN::Ref<VORN::UserHonorInfo>>> GetHonorInfo();
  // Chooses the title that is shown, by its id in the table of honors.
  static Asking<void> SetHonorInfo(int64_t id);
};

}
