#include "client/Scenes/CircleShop/CircleShop.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

void RegisterScenesCircleShop() { engine::RegisterComponent<CircleShop>("CircleShop"); }

}
