#pragma once

// Every way out of a screen in one dialog: the main screens, the layer of circles, and the chat of each
// circle that the player has joined.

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

  void SetUp(const VORN::List<Circle>& circles, Callback callback);
  // By the name of a SceneState.
  void OnClick(std::string place);
  OPERATIONS(OnClick)

private:
  void CallAction(SceneState state, const Circle& info);

  Callback callback_;
};

// The button that opens it.
class TransitionContent : public engine::Component {
public:
  void OpenDialog();
  OPERATIONS(OpenDialog)

private:
  static void ToMoveScene(SceneState state, const TransitionDialog::Circle& info);
};

}
