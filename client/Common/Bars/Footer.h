#pragma once

#include "base/Enum.h"
#include "engine/Core/Object.h"

namespace Vorn {

ENUM(SceneType, ScenarioList, CardList, Home, Gacha, Shop)

// The row of five tabs at the bottom, one for each main screen. A tab object has two children: the first is
// its normal look, the second its look while it is marked. Each scene marks its own tab before it is shown.
class Footer : public engine::Component {
public:
  engine::Handle<engine::Object> ADVButton, cardListButton, homeButton, gachaButton, shopButton;
  FIELDS(ADVButton, cardListButton, homeButton, gachaButton, shopButton)

  // Marks that tab instead of the one that was marked before.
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
