#pragma once

#include "core/Shared/Services/UserInfo.h"

namespace server {

// Raises the player's rank when the experience is there. Tells what the new rank brings: what the table says,
// and the stories that open.
base::Text AddExp(VORN::UserPropertyInfo& counters, int64_t exp);

}
