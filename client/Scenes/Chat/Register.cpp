/*
 * Registers the components of the chat screens with the engine, each under the name of its class.
 */
#include "client/Common/ItemBox/ItemBoxContent.h"
#include "client/Scenes/Chat/CircleChat.h"
#include "client/Scenes/Chat/Direct/DMChat.h"
#include "client/Scenes/Chat/Direct/DMGift.h"
#include "client/Scenes/Chat/Direct/DMHideList.h"
#include "client/Scenes/Chat/Direct/DMList.h"
#include "client/Scenes/Chat/Direct/DMMenus.h"
#include "client/Scenes/Chat/Prototype/ChatController.h"
#include "client/Scenes/Chat/Rows/ChatItem.h"
#include "client/Scenes/Chat/Rows/ChatLog.h"
#include "client/Scenes/Chat/Rows/GiftChatItem.h"
#include "client/Scenes/Chat/ShareGachaButton.h"
#include "client/Scenes/Chat/TransitionCircleChatButton.h"

namespace Vorn {

// A new chat component needs its header above and a line here. One header can bring several:
// DMMenus.h has DMMenu, DMListMenu and DMNotification, ChatItem.h has SystemChatItem as well, and
// DMList.h brings DMListItem and DMListScroll through DMListScroll.h.
void RegisterScenesChat() {
  using engine::RegisterComponent;
  RegisterComponent<CircleChat>("CircleChat");
  RegisterComponent<ShareGachaButton>("ShareGachaButton");
  RegisterComponent<TransitionCircleChatButton>("TransitionCircleChatButton");
  RegisterComponent<ChatItem>("ChatItem");
  // Registered apart from ChatItem although it derives from it, as the system row is its own
  // component with more fields.
  RegisterComponent<SystemChatItem>("SystemChatItem");
  RegisterComponent<ChatLog>("ChatLog");
  RegisterComponent<GiftChatItem>("GiftChatItem");
  RegisterComponent<DMChat>("DMChat");
  RegisterComponent<DMGift>("DMGift");
  RegisterComponent<DMHideList>("DMHideList");
  RegisterComponent<DMHideListItem>("DMHideListItem");
  RegisterComponent<DMList>("DMList");
  RegisterComponent<DMListItem>("DMListItem");
  RegisterComponent<DMListScroll>("DMListScroll");
  RegisterComponent<DMListMenu>("DMListMenu");
  RegisterComponent<DMMenu>("DMMenu");
  RegisterComponent<DMNotification>("DMNotification");
  RegisterComponent<ChatController>("ChatController");
  RegisterComponent<ChatList>("ChatList");
  // This one and FriendRequestList are empty classes from ChatController.h; they are registered
  // under their names all the same.
  RegisterComponent<DMPolicy>("DMPolicy");
  RegisterComponent<FriendRequestList>("FriendRequestList");
}

}
