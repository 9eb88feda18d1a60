#include "client/Common/Bars/Header.h"
#include "client/Common/GachaViews/GachaExchangeFlow.h"
#include "client/Common/GachaViews/GachaPreview.h"
#include "client/Common/GachaViews/WinningRate.h"
#include "client/Scenes/CircleShop/CircleShop.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

void RegisterScenesCircleShop() {
  using engine::RegisterComponent;
  RegisterComponent<CircleShop>("CircleShop");
  RegisterComponent<ShopCharacterGachaView>("ShopCharacterGachaView");
  RegisterComponent<ShopGachaContent>("ShopGachaContent");
  RegisterComponent<ShopGachaDrawButton>("ShopGachaDrawButton");
  RegisterComponent<ShopTacticsGachaView>("ShopTacticsGachaView");
}

}
