/*
 * Gives the engine seven component classes, each under a string equal to its class name. Templates
 * find a class by that string, so renaming one here breaks the templates that still use it.
 */
#include "client/Frame/Register.h"

#include "client/Frame/BackScene.h"
#include "client/Frame/Backdrop.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Frame/TakesTurns.h"

namespace Vorn {

void RegisterFrame() {
  engine::RegisterComponent<BackScene>("BackScene");
  engine::RegisterComponent<Backdrop>("Backdrop");
  engine::RegisterComponent<LoadingBarController>("LoadingBarController");
  engine::RegisterComponent<LoadingManager>("LoadingManager");
  engine::RegisterComponent<SceneApiLoader>("SceneApiLoader");
  engine::RegisterComponent<SceneManager>("SceneManager");
  engine::RegisterComponent<TakesTurns>("TakesTurns");
}

}
