/*
 * Lists the player's quests and reports a try, a victory or a skip by quest id. A try answers with
 * that quest's entry, a victory with the player's properties and a list of quests, a skip with the
 * properties alone. These three are marked MayBeNil, so a caller must be ready for no record.
 */
#pragma once

// Quests: which are open, and what came of playing one.

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

ENUM(QuestStatus, None, New, Tryed, Cleard, Complete)

struct UserQuestInfo {
  int64_t QuestId = 0;
  int64_t QuestGroupId = 0;
  ::VORN::QuestStatus QuestStatus = {};
  bool CleardMainTarget = false;
  bool CleardSubTarget1 = false;
  bool CleardSubTarget2 = false;
  bool CleardSubTarget3 = false;
  FIELDS(QuestId, QuestGroupId, QuestStatus, CleardMainTarget, CleardSubTarget1, CleardSubTarget2,
         CleardSubTarget3)
};

struct QuestResultInfo {
  Ref<::VORN::UserPropertyInfo> UserPropertyInfo;
  List<Ref<UserQuestInfo>> UserQuests = List<Ref<UserQuestInfo>>::Empty();
  FIELDS(UserPropertyInfo, UserQuests)
};

// A victory carries flags for the sub targets only; the main target has none.
CONTRACT(IQuestService, QuestServiceClient,
  (GetUserQuestAsync, Plain, List<Ref<UserQuestInfo>>()),
  (TryQuestAsync, Header | MayBeNil, Ref<UserQuestInfo>(int64_t questId)),
  (VictoryQuestAsync, Header | MayBeNil,
   Ref<QuestResultInfo>(int64_t questId, bool clearedSubTarget1, bool clearedSubTarget2,
                        bool clearedSubTarget3)),
  (SkipQuestAsync, Header | MayBeNil, Ref<UserPropertyInfo>(int64_t questId, int32_t skipCount)))

}
