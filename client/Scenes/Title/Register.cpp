#include "client/Scenes/Title/Register.h"

#include "client/Scenes/Title/SplashSceneController.h"
#include "client/Scenes/Title/StartSceneController.h"

namespace Vorn {

void RegisterTitle() {
  engine::RegisterComponent<SplashSceneController>("SplashSceneController");
  engine::RegisterComponent<StartSceneController>("StartSceneController");
}

}
