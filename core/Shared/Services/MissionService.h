#pragma once

// Missions: goals with a counter and a reward. All of them come in one list, which the screen shows tab by
// tab.

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"

namespace VORN {

ENUM(MissionCategory, Beginner, Daily, Monthly, Season, Event)

struct MissionInfo {
  MissionCategory Category = {};
  // The player's own entry, by which its reward is received.
  int64_t Id = 0;
  int64_t MissionId = 0;
  Ref<::VORN::RewardInfo> RewardInfo;
  ::VORN::Text Text;
  int64_t CurrentValue = 0;
  int64_t ConditionValue = 0;
  bool IsReceivedItem = false;
  std::optional<DateTimeOffset> TimeLimit;
  FIELDS(Category, Id, MissionId, RewardInfo, Text, CurrentValue, ConditionValue, IsReceivedItem, TimeLimit)

  // The server stops counting at the goal, so a counter beyond it belongs to a goal that has changed.
  bool CanReceiveItem() const { return CurrentValue == ConditionValue; }
};

struct MissionListInfo {
  List<Ref<MissionInfo>> Missions;
  FIELDS(Missions)

  List<Ref<MissionInfo>> BeginnerMissions() const { return Of(MissionCategory::Beginner); }
  List<Ref<MissionInfo>> DailyMissions() const { return Of(MissionCategory::Daily); }
  List<Ref<MissionInfo>> MonthlyMissions() const { return Of(MissionCategory::Monthly); }
  List<Ref<MissionInfo>> SeasonMissions() const { return Of(MissionCategory::Season); }
  List<Ref<MissionInfo>> EventMissions() const { return Of(MissionCategory::Event); }
  bool DisplaysBeginnerMissionsButton() const { return !BeginnerMissions().empty(); }

private:
  List<Ref<MissionInfo>> Of(MissionCategory category) const;
};

CONTRACT(IMissionService, MissionServiceClient,
  (GetMissionInfoListsAsync, MayBeNil, Ref<MissionListInfo>()),
  (ReceiveItemAsync, Goods, Ref<RewardInfo>(int64_t id)),
  (ReceiveAllItemsAsync, Goods, List<Ref<RewardInfo>>()))

}
