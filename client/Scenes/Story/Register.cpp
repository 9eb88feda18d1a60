/*
 * Makes the story's scenes and components known to the client by name. The list and the player get
 * their depths, and the player also becomes a destination that OpenAdv serves. Components are
 * registered under strings equal to their class names.
 */
#include "client/Common/Bars/Footer.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Frame/CirclesButton.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Story/Developer/CharacterArtwork.h"
#include "client/Scenes/Story/Developer/SampleStoryController.h"
#include "client/Scenes/Story/List/ScenarioListSceneController.h"
#include "client/Scenes/Story/Player/AdvSceneController.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

// For developers: plays the script of that name, or the last one, without a record.
static void OpenAdv(const base::Any& subject) {
  // Null when the subject holds something other than a string; the player then keeps its present
  // target.
  auto* name = subject.As<std::string>();
  // The target is static, so it is set before the scene loads and stays for later visits. If
  // nothing has set it yet, it is "text".
  if (name && !name->empty()) Adv::AdvSceneController::TargetAdvName = *name;
  engine::Scenes::Load("Adv");
}

void RegisterScenesStory() {
  SceneDepths::Register("ScenarioList", 1);
  // One level deeper than the list, to which the player returns.
  SceneDepths::Register("Adv", 2);
  CirclesButton::HideIn("Adv");
  Destinations::Register("Adv", OpenAdv);
  using namespace Adv;
  using namespace ScenarioList;
  using engine::RegisterComponent;
  // These strings are independent of the C++ names: renaming a class doesn't rename its component.
  // TextBoxBase has no entry, since the stage creates only its two subclasses.
  RegisterComponent<AdvSceneController>("AdvSceneController");
  RegisterComponent<AdvTouchArea>("AdvTouchArea");
  RegisterComponent<BackgroundImage>("BackgroundImage");
  RegisterComponent<CharacterImage>("CharacterImage");
  RegisterComponent<SampleStoryController>("SampleStoryController");
  RegisterComponent<ScenarioCharacterMesh>("ScenarioCharacterMesh");
  RegisterComponent<ScenarioListContent>("ScenarioListContent");
  RegisterComponent<ScenarioListGroupInnerScroll>("ScenarioListGroupInnerScroll");
  RegisterComponent<ScenarioListGroupItem>("ScenarioListGroupItem");
  RegisterComponent<ScenarioListGroupScroll>("ScenarioListGroupScroll");
  RegisterComponent<ScenarioListItem>("ScenarioListItem");
  RegisterComponent<ScenarioListSceneController>("ScenarioListSceneController");
  RegisterComponent<ScenarioTypeListContent>("ScenarioTypeListContent");
  RegisterComponent<ScenarioTypeListItem>("ScenarioTypeListItem");
  RegisterComponent<Still>("Still");
  RegisterComponent<TextBox>("TextBox");
  RegisterComponent<TextOnlyBox>("TextOnlyBox");
}

}
