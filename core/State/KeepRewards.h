#pragma once

#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

// Puts what the player was given into UserData and into the cached header. A reward carries what the player
// has now, not what came; only of 蒼環石 it carries no total, and the quantity is added.
void KeepRewards(const VORN::List<VORN::Ref<VORN::RewardInfo>>& rewards);

}
