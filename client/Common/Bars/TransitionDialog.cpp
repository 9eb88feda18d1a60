#include "client/Common/Bars/TransitionDialog.h"

#include "client/Api/Delivery.h"
#include "client/Common/Bars/ToSceneController.h"
#include "client/Common/Circles/CircleListItem.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

struct Place {
  SceneState state;
  const char* scene;
  int32_t depth;
};
constexpr Place Places[] = {{SceneState::Home, "Home", 0},        {SceneState::CardList, "CardList", 1},
                            {SceneState::ADV, "ScenarioList", 1}, {SceneState::Gacha, "Gacha", 3},
                            {SceneState::Shop, "Shop", 1},        {SceneState::Deck, "Deck", 2}};

}

void TransitionDialog::SetUp(const VORN::List<Circle>& circles, Callback callback) {
  callback_ = std::move(callback);
  for (auto* button : buttons->Children()) {
    auto place = std::ranges::find(Places, base::ParseEnum<SceneState>(button->Name()), &Place::state);
    bool answers = place != std::end(Places) && ToSceneController::Exists(place->scene);
    button->Get<engine::Button>()->SetInteractable(answers);
  }
  noSubscribeText->SetActive(circles.empty());
  auto& rows = circleChatList->Children();
  for (std::size_t i = 0; i < rows.size(); ++i) {
    rows[i]->SetActive(i < circles.size());
    if (i < circles.size()) rows[i]->Get<CircleListItem>()->Setup(circles[i]);
  }
}

void TransitionDialog::OnClick(std::string place) {
  if (auto state = base::ParseEnum<SceneState>(place)) CallAction(*state, nullptr);
}

void TransitionDialog::CallAction(SceneState state, const Circle& info) {
  auto callback = callback_;
  DialogManager::Instance()->AllClose();
  callback(state, info);
}

void TransitionContent::OpenDialog() {
  if (Account::headerInfo->UserInfo->UserKind == VORN::UserKind::Tutee) return;
  auto& body = Instantiate<TransitionDialog>("bars/Access");
  body.SetUp(Delivery::Circle::SubscribedCircles(), [](SceneState state, auto&) { ToMoveScene(state); });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("アクセスメニュー", {{0, "閉じる", ButtonType::Negative}}), body);
}

void TransitionContent::ToMoveScene(SceneState state) {
  auto place = std::ranges::find(Places, state, &Place::state);
  if (place != std::end(Places)) ToSceneController::GoTo(place->scene, place->depth);
}

}
