/*
 * Declares the chat row for a gift, which keeps its own copy of the gift and of the two actions it
 * reports to. SetUp must come first, as it fills everything a click hands on; later changes of
 * state need only SetUpButton.
 */
#pragma once

#include "client/Common/Icons/SkinIcon.h"
#include "client/Scenes/Chat/Rows/ChatItem.h"
#include "engine/Controls/Button.h"

namespace Vorn {

// The row of a gift, with the button that takes it or takes it back.
class GiftChatItem : public engine::Component {
public:
  using ButtonAction = std::function<void(GiftChatItem& row, const VORN::DirectMessageGiftInfo& info)>;

  static constexpr const char *pathSelf = "Prefab/Chat/ChatItemGiftSelf",
                              *pathOther = "Prefab/Chat/ChatItemGiftOther";
  static GiftChatItem& CreateItem(ChatItem::Type type, engine::Object& parent);

  engine::Handle<PlayerIcon> playerIcon;
  engine::Handle<engine::Label> playerName, timestamp, itemName, limitText, buttonText;
  engine::Handle<ItemIcon> itemIcon;
  engine::Handle<SkinIcon> skinIcon;
  engine::Handle<engine::Button> button;
  FIELDS(playerIcon, playerName, timestamp, itemName, limitText, buttonText, itemIcon, skinIcon, button)

  void OnClickButton();
  // Not among the OPERATIONS: SetUp hooks it to the icon in code.
  void OpenUserProfile();
  OPERATIONS(OnClickButton)

  void SetUp(const VORN::ChatGiftMessage& message, ChatItem::Type type, ButtonAction callback,
             ChatItem::ProfileAction openProfile);
  // Shows the quantity with an "x" before it, so 3 reads "x3".
  void SetUpItemInfo(const VORN::DirectMessageGiftInfo& info);
  void SetUpButton(VORN::GiftState state, ChatItem::Type type);
  void SetChatType(ChatItem::Type type) { type_ = type; }
  void SetCallbackEvent(ChatItem::ProfileAction openProfile) { openProfile_ = std::move(openProfile); }

private:
  // Its State follows SetUpButton, the rest stays as SetUp stored it.
  VORN::DirectMessageGiftInfo giftInfo_;
  base::Text userName_;
  ChatItem::Type type_ = ChatItem::Type::Self;
  // Either action may be empty; the click it belongs to then does nothing.
  ButtonAction callback_;
  ChatItem::ProfileAction openProfile_;
};

}
