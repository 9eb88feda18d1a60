#include "client/Common/Parts/VipButton.h"

namespace Vorn {

void RegisterCommonParts() { engine::RegisterComponent<VipButton>("VipButton"); }

}
