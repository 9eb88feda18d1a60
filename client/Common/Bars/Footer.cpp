#include "client/Common/Bars/Footer.h"

#include "client/Common/Bars/ToSceneController.h"
#include "engine/Controls/Button.h"

namespace Vorn {

void Footer::OnCreated() {
  std::pair<engine::Object*, const char*> tabs[] = {{ADVButton.Get(), "ScenarioList"},
                                                    {cardListButton.Get(), "CardList"},
                                                    {homeButton.Get(), "Home"},
                                                    {gachaButton.Get(), "Gacha"},
                                                    {shopButton.Get(), "Shop"}};
  for (auto& [tab, scene] : tabs) {
    if (tab) tab->Get<engine::Button>()->SetInteractable(ToSceneController::Exists(scene));
  }
}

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

void Footer::ToHome() { ToSceneController::GoTo("Home", 0); }
void Footer::ToCharacter() { ToSceneController::GoTo("CardList", 1); }
void Footer::ToGacha() { ToSceneController::GoTo("Gacha", 3); }
void Footer::ToStory() { ToSceneController::GoTo("ScenarioList", 1); }
void Footer::ToShop() { ToSceneController::GoTo("Shop", 1); }

}
