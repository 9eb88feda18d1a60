#pragma once

// Quests that one player plays alone, group by group.

#include "core/Master/Table.h"

// Quests under one banner.
struct QuestGroupObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name, category, description;
    int64_t bannerId = 0;
    int32_t order = 0;
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    base::Text interval, period;
    FIELDS(id, name, category, description, bannerId, order, startAt, endAt, testStartAt, testEndAt, interval,
           period)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "QuestGroupObzekt";
};

// One quest.
struct QuestObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    int32_t order = 0;
    int64_t questGroupId = 0, previousQuestId = 0;
    int64_t mainTargetId = 0, mainTargetValue = 0;
    int64_t subTarget2Id = 0, subTarget2Value = 0, subTarget3Id = 0, subTarget3Value = 0, subTarget4Id = 0,
            subTarget4Value = 0;
    bool skippable = false;
    int32_t clearLimit = 0, battleId = 0, staminaCost = 0, beforeAdvId = 0, afterAdvId = 0;
    int32_t dropItemGroupId = 0, dropItemNum = 0, completeRewardId = 0, completeRewardNum = 0;
    int32_t gainExp = 0, gainGold = 0;
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    base::Text interval, period;
    FIELDS(id, name, order, questGroupId, previousQuestId, mainTargetId, mainTargetValue, subTarget2Id,
           subTarget2Value, subTarget3Id, subTarget3Value, subTarget4Id, subTarget4Value, skippable,
           clearLimit, battleId, staminaCost, beforeAdvId, afterAdvId, dropItemGroupId, dropItemNum,
           completeRewardId, completeRewardNum, gainExp, gainGold, startAt, endAt, testStartAt, testEndAt,
           interval, period)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "QuestObzekt";
};

namespace Vorn {

class QuestGroupMaster : public MasterTable<QuestGroupObzekt> {};
class QuestMaster : public MasterTable<QuestObzekt> {};

}
