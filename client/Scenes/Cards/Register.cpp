#include "client/Common/Bars/Footer.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardViews/SortButton.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Cards/CardListContent.h"
#include "client/Scenes/Cards/CardListSceneController.h"
#include "client/Scenes/Cards/GrowthEffects.h"

namespace Vorn {

void RegisterScenesCards() {
  SceneDepths::Register("CardList", 1);
  using engine::RegisterComponent;
  RegisterComponent<AwakeEffect>("AwakeEffect");
  RegisterComponent<AwakeningAnimationController>("AwakeningAnimationController");
  RegisterComponent<CardListContent>("CardListContent");
  RegisterComponent<CardListSceneController>("CardListSceneController");
  RegisterComponent<CardListScroll>("CardListScroll");
  RegisterComponent<EvolutionAnimationController>("EvolutionAnimationController");
  RegisterComponent<EvolutionEffect>("EvolutionEffect");
  RegisterComponent<GrowthAnimationEvent>("GrowthAnimationEvent");
  RegisterComponent<StarController>("StarController");
  RegisterComponent<StarsController>("StarsController");
}

}
