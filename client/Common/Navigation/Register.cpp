#include "client/Common/Navigation/Lock.h"
#include "client/Common/Navigation/Mission.h"

namespace Vorn {

void RegisterCommonNavigation() {
  engine::RegisterComponent<Lock>("Lock");
  engine::RegisterComponent<Mission>("Mission");
}

}
