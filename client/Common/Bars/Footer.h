#pragma once

#include "base/Enum.h"
#include "engine/Core/Object.h"

namespace Vorn {

ENUM(SceneType, ScenarioList, CardList, Home, Gacha, Shop)

// The five main screens, one tab each. A tab has two looks, its first child as usual and its second one
// chosen; each scene marks its own before it is seen.
class Footer : public engine::Component {
public:
  engine::Handle<engine::Object> ADVButton, cardListButton, homeButton, gachaButton, shopButton;
  FIELDS(ADVButton, cardListButton, homeButton, gachaButton, shopButton)

  void SetSceneIcon(SceneType type);

  void ToHome();
  void ToCharacter();
  void ToGacha();
  void ToStory();
  void ToShop();
  OPERATIONS(ToHome, ToCharacter, ToGacha, ToStory, ToShop)

private:
  engine::Handle<engine::Object> selectIcon_;
};

}
