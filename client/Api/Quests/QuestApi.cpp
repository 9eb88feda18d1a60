#include "client/Api/Quests/QuestApi.h"

#include "client/Api/Quests/Quest.h"
#include "client/Net/WebApi.h"

namespace Vorn {

engine::Routine<bool> QuestApi::GetUserQuest() {
  auto quests = co_await WebApi::Ask(VORN::IQuestService::GetUserQuestAsync);
  if (quests) Quest::SetQuestInfos(*quests);
  co_return quests.has_value();
}

}
