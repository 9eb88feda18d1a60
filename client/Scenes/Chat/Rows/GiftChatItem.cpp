/*
 * Fills the row of a gift and keeps its button in step with the gift's state. SetUp stores the
 * gift and both actions, then writes the labels and leaves the item and the button to their own
 * methods. A click passes the row and the stored gift to the action, which can call SetUpButton on
 * that row when the state changes.
 */
#include "client/Scenes/Chat/Rows/GiftChatItem.h"

#include "base/Format.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

// Only Other has a prefab of its own here; System would get the one for Self.
GiftChatItem& GiftChatItem::CreateItem(ChatItem::Type type, engine::Object& parent) {
  return Instantiate<GiftChatItem>(type == ChatItem::Type::Other ? pathOther : pathSelf, &parent);
}

void GiftChatItem::OnClickButton() {
  if (callback_) callback_(*this, giftInfo_);
}

void GiftChatItem::OpenUserProfile() {
  if (openProfile_) openProfile_(userName_, type_);
}

void GiftChatItem::SetUp(const VORN::ChatGiftMessage& message, ChatItem::Type type, ButtonAction callback,
                         ChatItem::ProfileAction openProfile) {
  SetChatType(type);
  SetCallbackEvent(std::move(openProfile));
  // Without a speaker the name and icon keep what they had, and the icon gets no action.
  if (auto& speaker = message.Speaker) {
    userName_ = speaker->Name;
    ChatItem::ShowSpeaker(*playerIcon, *speaker);
    playerIcon->SetOfficialMark(speaker->UserKind == VORN::UserKind::Official);
    playerIcon->SetAction([this] { OpenUserProfile(); });
  }
  // The message must carry a gift, since it is read without a check. The copy is made before the
  // steps below, which read from it.
  giftInfo_ = *message.GiftInfo;
  callback_ = std::move(callback);
  playerName->SetText(userName_);
  timestamp->SetText(base::ToText(message.TimeStamp, "MM/dd\nHH:mm"));
  limitText->SetText(base::Format("受け取り期限\n{0:G} まで ", giftInfo_.Limit));
  SetUpItemInfo(giftInfo_);
  SetUpButton(giftInfo_.State, type);
}

void GiftChatItem::SetUpItemInfo(const VORN::DirectMessageGiftInfo& info) {
  bool isItem = info.ContentType == VORN::GiftContentType::Item,
       isSkin = info.ContentType == VORN::GiftContentType::Skin;
  // At most one icon is shown, by the content's type. For any other type both are hidden and the
  // name label is not touched.
  itemIcon->Owner().SetActive(isItem);
  skinIcon->Owner().SetActive(isSkin);
  auto quantity = base::Format("x{0}", info.ContentQuantity);
  if (auto* item = isItem ? MasterDataCollection::FindItem(info.ContentId) : nullptr) {
    itemName->SetText(item->name);
    itemIcon->Setup(item, true, quantity);
  } else if (auto* skin = isSkin ? MasterDataCollection::FindSkin(info.ContentId) : nullptr) {
    itemName->SetText(skin->name);
    skinIcon->SetDatum(skin, quantity, false);
  }
}

void GiftChatItem::SetUpButton(VORN::GiftState state, ChatItem::Type type) {
  using enum VORN::GiftState;
  // Stored as well as shown, so that the next click reports the new state and not the one from
  // SetUp.
  giftInfo_.State = state;
  // Only a pending gift can be clicked; the other states just say how it ended.
  button->SetInteractable(state == Pending);
  switch (state) {
  case Pending:
    // The same state reads differently on each side: the partner's gift (Other) can be taken, the
    // player's own can be cancelled.
    return buttonText->SetText(type == ChatItem::Type::Other ? "ギフトを受け取る" : "ギフトキャンセル");
  case Received: return buttonText->SetText("ギフト受け取り済み");
  case Expired: return buttonText->SetText("期限切れ");
  case Canceled: return buttonText->SetText("キャンセル済み");
  }
}

}
