#pragma once

#include "client/Frame/SceneManager.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

// On the back button of a screen that always returns to the home scene.
class BackScene : public engine::Component {
public:
  // Where the player came from; remembered before a profile opens.
  static inline std::string returnSceneName;
  static void KeepName() { returnSceneName = engine::Scenes::Current(); }

  void Back() { SceneManager::NextScene({"Home", 0, TransitionType::Fade, {}}); }
  OPERATIONS(Back)
};

}
