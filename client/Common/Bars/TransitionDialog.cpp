#include "client/Common/Bars/TransitionDialog.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Common/Circles/CircleListItem.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

// From an open overlay, home is loaded again even if it is the scene below: only that shows there what has
// changed.
void ToHome() {
  auto& communication = FrameHooks::Get().Communication;
  if (!communication.IsOpen()) return ToSceneController::GoTo("Home");
  communication.Close();
  SceneManager::NextScene({"Home", 0, TransitionType::Fade, {}});
}

}

void TransitionDialog::SetUp(const VORN::List<Circle>& circles, Callback callback) {
  callback_ = std::move(callback);
  noSubscribeText->SetActive(circles.empty());
  auto& rows = circleChatList->Children();
  for (std::size_t i = 0; i < rows.size(); ++i) {
    rows[i]->SetActive(i < circles.size());
    if (i >= circles.size()) continue;
    auto& row = *rows[i]->Get<CircleListItem>();
    row.Setup(circles[i]);
    row.SetOnClickEvent([this](auto& circle) { OnClickCircleChat(circle); });
  }
}

void TransitionDialog::CallAction(SceneState state, const Circle& info) {
  auto callback = callback_;
  DialogManager::Instance()->AllClose();
  callback(state, info);
}

void TransitionContent::OpenDialog() {
  if (Account::IsTutee()) return;
  auto& body = Instantiate<TransitionDialog>("bars/Access");
  body.SetUp(Delivery::Circle::SubscribedCircles(), ToMoveScene);
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("アクセスメニュー", {{0, "閉じる", ButtonType::Negative}}), body);
}

void TransitionContent::ToMoveScene(SceneState state, const TransitionDialog::Circle& info) {
  switch (state) {
  case SceneState::Home: return ToHome();
  case SceneState::CardList: return ToSceneController::GoTo("CardList");
  case SceneState::ADV: return ToSceneController::GoTo("ScenarioList");
  case SceneState::Gacha: return ToSceneController::GoTo("Gacha");
  case SceneState::Shop: return ToSceneController::GoTo("Shop");
  case SceneState::Deck: return ToSceneController::GoTo("Deck");
  case SceneState::CommunicationHome: return Destinations::Open("CircleChatList");
  case SceneState::DMList: return Destinations::Open("DMList");
  case SceneState::FriendList: return Destinations::Open("FriendList");
  case SceneState::CircleChat: return Destinations::Open("CircleChat", info);
  }
}

}
