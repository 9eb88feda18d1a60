/*
 * Registers the fading scrollbar, the object pool and the list controller; the controller adds its
 * placeholders' components itself.
 */
#include "client/Common/Lists/FadeScrollbar.h"
#include "client/Common/Lists/GameObjectPool.h"
#include "client/Common/Lists/ListItemController.h"

namespace Vorn {

void RegisterCommonLists() {
  using engine::RegisterComponent;
  RegisterComponent<FadeScrollbar>("FadeScrollbar");
  RegisterComponent<GameObjectPool>("GameObjectPool");
  RegisterComponent<ListItemController>("ListItemController");
}

}
