#include "client/Common/Buying/ShopLineupItemScroll.h"
#include "client/Common/Parts/VipButton.h"
#include "client/Common/ShopPages/ShopContent.h"
#include "client/Common/ShopPages/ShopFooter.h"
#include "client/Common/ShopPages/ShopSetSkinContent.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

void RegisterCommonShopPages() {
  using engine::RegisterComponent;
  RegisterComponent<ShopBanner>("ShopBanner");
  RegisterComponent<ShopCategoryHeader>("ShopCategoryHeader");
  RegisterComponent<ShopCategoryIcon>("ShopCategoryIcon");
  RegisterComponent<ShopContent>("ShopContent");
  RegisterComponent<ShopFooter>("ShopFooter");
  RegisterComponent<ShopLineupButton>("ShopLineupButton");
  RegisterComponent<ShopSetSkinContent>("ShopSetSkinContent");
  RegisterComponent<ShopSetSkinItem>("ShopSetSkinItem");
  RegisterComponent<ShopSetSkinModelRoot>("ShopSetSkinModelRoot");
  RegisterComponent<ShopSetSkinModelRootController>("ShopSetSkinModelRootController");
  RegisterComponent<ShopSetSkinSpinBox>("ShopSetSkinSpinBox");
  RegisterComponent<ShopSetSkinSpinBoxReceiver>("ShopSetSkinSpinBoxReceiver");
}

}
