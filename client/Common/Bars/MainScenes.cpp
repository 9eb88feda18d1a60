#include "client/Common/Bars/MainScenes.h"

#include "client/Frame/SceneManager.h"
#include "engine/Core/Scenes.h"
#include "engine/Files/Assets.h"

namespace Vorn {

bool MainScenes::Exists(const std::string& name) {
  return engine::Bundle::BuiltIn().Source().Read("scenes/" + name + ".txt").has_value();
}

void MainScenes::GoTo(const std::string& name, int32_t depth) {
  if (base::SameLetters(engine::Scenes::Current(), name) || !Exists(name)) return;
  SceneManager::NextScene({name, depth, TransitionType::Fade, {}});
}

}
