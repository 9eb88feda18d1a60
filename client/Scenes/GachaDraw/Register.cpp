/*
 * Makes the draw's two scenes and their components known to the rest of the client. Both scenes
 * get a depth and are entered as places where the circles button stays hidden. After that every
 * component type is registered under a string equal to its class name.
 */
#include "client/Common/CardViews/CharacterCardCell.h"
#include "client/Frame/CirclesButton.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/GachaDraw/GachaAnimationSceneController.h"
#include "client/Scenes/GachaDraw/GachaResultSceneController.h"

namespace Vorn {

void RegisterScenesGachaDraw() {
  // The result lies one level deeper than the animation, 2 against 1. The scene name must be
  // spelled the same in both calls for a scene, since the string alone ties them together.
  SceneDepths::Register("GachaAnimation", 1);
  CirclesButton::HideIn("GachaAnimation");
  SceneDepths::Register("GachaResult", 2);
  CirclesButton::HideIn("GachaResult");
  using engine::RegisterComponent;
  // Clips address a component by this string, as in `EffectCue.Play(...)`, so a changed string
  // needs the same change in the content.
  RegisterComponent<EffectCue>("EffectCue");
  RegisterComponent<FigureTint>("FigureTint");
  RegisterComponent<GachaAnimationController>("GachaAnimationController");
  RegisterComponent<GachaAnimationEventer>("GachaAnimationEventer");
  RegisterComponent<GachaAnimationSceneController>("GachaAnimationSceneController");
  RegisterComponent<GachaAwakeCell>("GachaAwakeCell");
  RegisterComponent<GachaEffectCalcController>("GachaEffectCalcController");
  RegisterComponent<GachaResultCell>("GachaResultCell");
  RegisterComponent<GachaResultContent>("GachaResultContent");
  RegisterComponent<GachaResultMileage>("GachaResultMileage");
  RegisterComponent<GachaResultSceneController>("GachaResultSceneController");
  RegisterComponent<LoadingBar>("LoadingBar");
  RegisterComponent<LoadingBarsController>("LoadingBarsController");
  RegisterComponent<MonitorBar>("MonitorBar");
  RegisterComponent<NowLoading>("NowLoading");
  RegisterComponent<Result3DManager>("Result3DManager");
  RegisterComponent<ResultsManager>("ResultsManager");
  RegisterComponent<UnitManager>("UnitManager");
}

}
