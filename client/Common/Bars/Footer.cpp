#include "client/Common/Bars/Footer.h"

#include "client/Common/Navigation/ToSceneController.h"

namespace Vorn {

void Footer::SetSceneIcon(SceneType type) {
  auto mark = [this](bool isChosen) {
    if (!selectIcon_) return;
    selectIcon_->Child(0)->SetActive(!isChosen);
    selectIcon_->Child(1)->SetActive(isChosen);
  };
  mark(false);
  switch (type) {
  case SceneType::ScenarioList: selectIcon_ = ADVButton; break;
  case SceneType::CardList: selectIcon_ = cardListButton; break;
  case SceneType::Home: selectIcon_ = homeButton; break;
  case SceneType::Gacha: selectIcon_ = gachaButton; break;
  case SceneType::Shop: selectIcon_ = shopButton; break;
  }
  mark(true);
}

void Footer::ToHome() { ToSceneController::GoTo("Home"); }
void Footer::ToCharacter() { ToSceneController::ToCharacter(); }
void Footer::ToGacha() { ToSceneController::ToGacha(); }
void Footer::ToStory() { ToSceneController::ToStory(); }
void Footer::ToShop() { ToSceneController::GoTo("Shop"); }

}
