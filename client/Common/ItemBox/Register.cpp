/*
 * Registers the gift dialog's content and the item grid as engine components, each under its class
 * name.
 */
#include "client/Common/ItemBox/GiftItemDialogContent.h"
#include "client/Common/ItemBox/ItemBoxContent.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

void RegisterCommonItemBox() {
  using engine::RegisterComponent;
  RegisterComponent<GiftItemDialogContent>("GiftItemDialogContent");
  RegisterComponent<ItemBoxContent>("ItemBoxContent");
}

}
