#pragma once

#include "core/Shared/Hubs/ChatHub.h"
#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/MultiBattleHub.h"
#include "core/Shared/Hubs/TutorialBattleHub.h"
#include "core/Wire/HubClient.h"

namespace Vorn {

// The game's four hubs.
using MultiBattleHubClient = HubClient<VORN::IMultiBattleHub>;
using TutorialBattleHubClient = HubClient<VORN::ITutorialBattleHub>;
using ChatHubClient = HubClient<VORN::IChatHub>;
using CircleRaidHubClient = HubClient<VORN::ICircleRaidHub>;

}
