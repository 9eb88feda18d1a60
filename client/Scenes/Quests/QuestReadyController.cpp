#include "client/Scenes/Quests/QuestReadyController.h"

#include "client/Api/Quests/Quest.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Quests/QuestDialogs.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

using VORN::IQuestService;

void QuestReadyController::OnStarted() {
  if (auto* quest = MasterDataCollection::FindQuest(Quest::selectQuestID))
    questNameText->SetText(quest->name);
  for (int32_t i = 0; i < deck_count; ++i)
    decks_.emplace_back(Instantiate<QuestDeck>("Prefab/Quest/QuestReady/deck", scrollRect->content.Get()));
}

void QuestReadyController::OnClickBack() { engine::Scenes::Load("QuestSelect"); }

void QuestReadyController::Scroll(int slots) {
  auto position = scrollRect->Position();
  position.x += float(slots) / (deck_count - 1);
  scrollRect->SetPosition(position);
}

void QuestReadyController::OnClickMapButton() {
  OpenQuestInfo(Instantiate<MapPopup>("Prefab/Quest/QuestReady/Map"));
}

engine::Routine<> QuestReadyController::TryQuestAsync() {
  if (!co_await WebApi::Ask(IQuestService::TryQuestAsync, Quest::selectQuestID)) co_return WebApiFailed();
  co_await VictoryQuestAsync();
}

engine::Routine<> QuestReadyController::VictoryQuestAsync() {
  auto won = co_await WebApi::Ask(IQuestService::VictoryQuestAsync, Quest::selectQuestID, true, false, false);
  if (!won) co_return WebApiFailed();
  co_await engine::NextFrame();
  engine::Scenes::Load("Battle");
}

void QuestReadyController::WebApiFailed() {
  starting_.Stop();
  DialogManager::Instance()->OpenMessage("失敗しました", "");
}

}
