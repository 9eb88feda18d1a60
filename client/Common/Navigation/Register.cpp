#include "client/Common/Navigation/Lock.h"

namespace Vorn {

void RegisterCommonNavigation() { engine::RegisterComponent<Lock>("Lock"); }

}
