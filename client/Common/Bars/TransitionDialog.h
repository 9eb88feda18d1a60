#pragma once

// The access menu: a dialog with a button for each main scene, for three screens of the communication
// overlay, and for the chat of each circle that the player has joined.

#include <functional>

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/CircleInfo.h"

namespace Vorn {

ENUM(SceneState, Home, CardList, ADV, Gacha, Shop, Deck, CommunicationHome, DMList, FriendList, CircleChat)

class TransitionDialog : public DialogContent {
public:
  using Circle = VORN::Ref<VORN::CircleInfo>;
  using Callback = std::function<void(SceneState, const Circle&)>;

  // Its children are the rows of circles.
  engine::Handle<engine::Object> circleChatList, noSubscribeText;
  FIELDS(circleChatList, noSubscribeText)

  // `callback` gets the destination that is tapped, and the circle when that is a circle's chat.
  void SetUp(const VORN::List<Circle>& circles, Callback callback);

  void OnClickHome() { CallAction(SceneState::Home, nullptr); }
  void OnClickCardList() { CallAction(SceneState::CardList, nullptr); }
  void OnClickADV() { CallAction(SceneState::ADV, nullptr); }
  void OnClickGacha() { CallAction(SceneState::Gacha, nullptr); }
  void OnClickShop() { CallAction(SceneState::Shop, nullptr); }
  void OnClickDeck() { CallAction(SceneState::Deck, nullptr); }
  void OnClickCommunicationHome() { CallAction(SceneState::CommunicationHome, nullptr); }
  void OnClickFriendList() { CallAction(SceneState::FriendList, nullptr); }
  void OnClickDMList() { CallAction(SceneState::DMList, nullptr); }
  OPERATIONS(OnClickHome, OnClickCardList, OnClickADV, OnClickGacha, OnClickShop, OnClickDeck,
             OnClickCommunicationHome, OnClickFriendList, OnClickDMList)
  void OnClickCircleChat(const Circle& info) { CallAction(SceneState::CircleChat, info); }

private:
  // Closes all dialogs, then runs the callback.
  void CallAction(SceneState state, const Circle& info);

  Callback callback_;
};

// On the button that opens the access menu. A player in the tutorial can't open it.
class TransitionContent : public engine::Component {
public:
  void OpenDialog();
  OPERATIONS(OpenDialog)

  static void ToMoveScene(SceneState state, const TransitionDialog::Circle& info);
};

}
