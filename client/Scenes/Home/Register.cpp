#include "client/Scenes/Home/Register.h"

#include "client/Scenes/Home/HomeSceneController.h"

namespace Vorn {

void RegisterHome() {
  using engine::RegisterComponent;
  RegisterComponent<HomeCharacterContent>("HomeCharacterContent");
  RegisterComponent<HomePlace>("HomePlace");
  RegisterComponent<HomeSceneController>("HomeSceneController");
}

}
