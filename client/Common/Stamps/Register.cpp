/*
 * Registers the feed and picker components by name; ChatItem is the one whose registered name,
 * BattleChatItem, differs from its class.
 */
#include "client/Common/Stamps/ChatInfo.h"
#include "client/Common/Stamps/StampList.h"

namespace Vorn {

void RegisterCommonStamps() {
  using engine::RegisterComponent;
  RegisterComponent<Battle::UI::ChatInfo>("ChatInfo");
  RegisterComponent<Battle::UI::ChatItem>("BattleChatItem");
  RegisterComponent<StampCategoryButton>("StampCategoryButton");
  RegisterComponent<StampList>("StampList");
}

}
