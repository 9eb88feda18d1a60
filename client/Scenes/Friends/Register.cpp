/*
 * Registers the friend screen's four component types with the engine, each under its own class
 * name.
 */
#include "client/Scenes/Friends/FriendList.h"

namespace Vorn {

void RegisterScenesFriends() {
  using engine::RegisterComponent;
  RegisterComponent<FriendList>("FriendList");
  RegisterComponent<FriendListItem>("FriendListItem");
  RegisterComponent<FriendListScroll>("FriendListScroll");
  RegisterComponent<FriendSearch>("FriendSearch");
}

}
