#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Buying/BillingLimitation.h"
#include "client/Common/Buying/ShopLineupItemScroll.h"
#include "client/Common/ShopPages/ShopContent.h"
#include "client/Common/ShopPages/ShopFooter.h"
#include "client/Common/ShopPages/ShopSetSkinContent.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Shop/ShopSceneController.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

static SceneApi Preload() {
  auto datum = std::make_shared<ShopBridgeDatum>();
  auto keep = [datum](auto& lineups) { datum->ShopLineupInfos = lineups; };
  return {{{[] { return ShopSceneApi::ListShopLinenup(VORN::ShopType::General); }, keep}},
          [datum] { return datum; }};
}

void RegisterScenesShop() {
  SceneDepths::Register("Shop", 1);
  SceneApiLoader::Register("Shop", Preload);
  using engine::RegisterComponent;
  RegisterComponent<ShopSceneController>("ShopSceneController");
  RegisterComponent<ShopSkinContent>("ShopSkinContent");
}

}
