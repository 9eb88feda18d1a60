/*
 * Registers the component of controls that lead to the missions.
 */
#include "client/Common/Navigation/Mission.h"

namespace Vorn {

void RegisterCommonNavigation() { engine::RegisterComponent<Mission>("Mission"); }

}
