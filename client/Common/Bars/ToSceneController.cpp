#include "client/Common/Bars/ToSceneController.h"

#include "client/Frame/SceneManager.h"
#include "engine/Core/Scenes.h"
#include "engine/Files/Assets.h"

namespace Vorn {

bool ToSceneController::Exists(const std::string& name) {
  return engine::Bundle::BuiltIn().Source().Read("scenes/" + name + ".txt").has_value();
}

void ToSceneController::GoTo(const std::string& name, int32_t depth) {
  if (base::SameLetters(engine::Scenes::Current(), name) || !Exists(name)) return;
  SceneManager::NextScene({name, depth, TransitionType::Fade, {}});
}

void ToSceneController::CheckToScene(const std::string& sceneName) {
  constexpr std::pair<const char*, int32_t> scenes[] = {
      {"Gacha", 3}, {"CardList", 1}, {"Shop", 1}, {"ScenarioList", 1}};
  for (auto& [name, depth] : scenes) {
    if (sceneName == name) GoTo(name, depth);
  }
}

}
