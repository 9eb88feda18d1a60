#pragma once

// The first of the quest scenes: category, group, quest, preparation. They stand outside the scene frame:
// each loads the next by name, with no back stack, preload or cover. Only home's developer page leads here.

#include "engine/Core/Object.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

class QuestCategoryController : public engine::Component {
public:
  void OnClickBack() { engine::Scenes::Load("Home"); }
  // Every category shows all groups.
  void OnClickStory() { engine::Scenes::Load("QuestGroup"); }
  void OnClickEvent() { engine::Scenes::Load("QuestGroup"); }
  void OnClickResource() { engine::Scenes::Load("QuestGroup"); }
  // There are no quests for several players.
  void OnClickMulti() {}
  OPERATIONS(OnClickBack, OnClickStory, OnClickEvent, OnClickResource, OnClickMulti)
};

}
