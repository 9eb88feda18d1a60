#pragma once

// Every row of every contract, for tests and fuzzers that leave none out.

#include "core/Shared/Hubs/ChatHub.h"
#include "core/Shared/Hubs/CircleRaidHub.h"
#include "core/Shared/Hubs/MultiBattleHub.h"
#include "core/Shared/Hubs/TutorialBattleHub.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/BannerService.h"
#include "core/Shared/Services/BillingService.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/CircleExpeditionService.h"
#include "core/Shared/Services/CircleRaidService.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/DirectMessageSettingService.h"
#include "core/Shared/Services/FriendService.h"
#include "core/Shared/Services/GachaService.h"
#include "core/Shared/Services/GiftService.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Shared/Services/MissionService.h"
#include "core/Shared/Services/NortificationSettingService.h"
#include "core/Shared/Services/PresentBoxService.h"
#include "core/Shared/Services/QuestService.h"
#include "core/Shared/Services/ScenarioService.h"
#include "core/Shared/Services/ShopService.h"
#include "core/Shared/Services/TutorialService.h"
#include "core/Shared/Services/UserService.h"

namespace VORN {

template <class... Contracts> struct ContractList {
  static void ForEachMethod(auto&& visit) { (Contracts::ForEachMethod(visit), ...); }
};

using AllServices =
    ContractList<IAppleBillingService, IAuthenticationService, IBadgeService, IBannerService, ICardService,
                 ICharacterService, ICheckinService, ICircleExpeditionService, ICircleRaidService,
                 ICircleService, IDirectMessageSettingService, IFriendService, IGachaService, IGiftService,
                 IGoogleBillingService, IHeaderService, IItemBoxService, ILoginBonusService, IMissionService,
                 INortificationSettingService, IOshiraseService, IPresentBoxService, IQuestService,
                 IRegistrationService, IRequirementVersionService, IResourceVersionsService, IScenarioService,
                 IShopService, ITutorialService, IUserService>;

// Calls visit(Hub{}, Receiver{}) for each of the four.
void ForEachHub(auto&& visit) {
  visit(IMultiBattleHub{}, IMultiBattleHubReceiver{});
  visit(ITutorialBattleHub{}, ITutorialBattleHubReceiver{});
  visit(IChatHub{}, IChatHubReceiver{});
  visit(ICircleRaidHub{}, ICircleRaidHubReceiver{});
}

}
