#include "client/Frame/Register.h"

#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"

namespace Vorn {

void RegisterFrame() {
  engine::RegisterComponent<LoadingBarController>("LoadingBarController");
  engine::RegisterComponent<LoadingManager>("LoadingManager");
  engine::RegisterComponent<SceneApiLoader>("SceneApiLoader");
  engine::RegisterComponent<SceneManager>("SceneManager");
}

}
