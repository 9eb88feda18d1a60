#include "client/Api/Quests/QuestApi.h"

#include "client/Api/Quests/Quest.h"
#include "client/Net/WebApi.h"

namespace Vorn {

engine::Routine<bool> QuestApi::GetUserQuest() {
  auto result = co_await WebApi::AskInDetail(VORN::IQuestService::GetUserQuestAsync);
  if (result.IsSuccess()) Quest::SetQuestInfos(result.Response);
  co_return result.IsSuccess();
}

}
