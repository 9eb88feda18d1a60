/*
 * Registers the menu and the balance dialog under their names, so that templates can hold them.
 */
#include "client/Common/Menu/BillingStoneCheckDialogContent.h"
#include "client/Common/Menu/MenuDialogContent.h"

namespace Vorn {

void RegisterCommonMenu() {
  engine::RegisterComponent<BillingStoneCheckDialogContent>("BillingStoneCheckDialogContent");
  engine::RegisterComponent<MenuDialogContent>("MenuDialogContent");
}

}
