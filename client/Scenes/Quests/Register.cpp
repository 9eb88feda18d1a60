#include "client/Scenes/Quests/QuestCategoryController.h"
#include "client/Scenes/Quests/QuestController.h"
#include "client/Scenes/Quests/QuestGroupController.h"
#include "client/Scenes/Quests/QuestReadyController.h"
#include "client/Scenes/Quests/QuestSelectController.h"

namespace Vorn {

void RegisterScenesQuests() {
  using engine::RegisterComponent;
  RegisterComponent<ChapterButton>("ChapterButton");
  RegisterComponent<MapPopup>("MapPopup");
  RegisterComponent<QuestCategoryController>("QuestCategoryController");
  RegisterComponent<QuestController>("QuestController");
  RegisterComponent<QuestDeck>("QuestDeck");
  RegisterComponent<QuestDetail>("QuestDetail");
  RegisterComponent<QuestGroup>("QuestGroup");
  RegisterComponent<QuestGroupController>("QuestGroupController");
  RegisterComponent<QuestGroupDetail>("QuestGroupDetail");
  RegisterComponent<QuestListCreate>("QuestListCreate");
  RegisterComponent<QuestReadyController>("QuestReadyController");
  RegisterComponent<QuestSelect>("QuestSelect");
  RegisterComponent<QuestSelectController>("QuestSelectController");
  RegisterComponent<QuestSelectDetail>("QuestSelectDetail");
  RegisterComponent<QuestSkipLayout>("QuestSkipLayout");
  RegisterComponent<QuestSkipReward>("QuestSkipReward");
  RegisterComponent<StoryButton>("StoryButton");
}

}
