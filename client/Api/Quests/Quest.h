#pragma once

// What the quest scenes know: the player's quests and the two choices made so far. It lasts until another
// player plays, and every quest scene is built from it. QuestApi::GetUserQuest fills the list.

#include "core/Shared/Services/QuestService.h"

namespace Vorn {

class Quest {
public:
  using Infos = VORN::List<VORN::Ref<VORN::UserQuestInfo>>;

  static const Infos& UserQuestInfos() { return userQuestInfos; }
  // Absent entries are left out.
  static void SetQuestInfos(Infos infos) {
    std::erase(infos, nullptr);
    userQuestInfos = std::move(infos);
  }

  // Another player plays.
  static void Forget() {
    selectGroupID = selectQuestID = 0;
    userQuestInfos = Infos::Empty();
  }

  static inline int64_t selectGroupID = 0, selectQuestID = 0;

private:
  static inline Infos userQuestInfos = Infos::Empty();
};

}
